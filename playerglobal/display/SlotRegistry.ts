/**
 * Objects that are walked every frame. Adding and removing take constant time; a removal puts the
 * last object in the place of the removed one.
 */
export class SlotRegistry<T extends object> {
  /** In walking order. */
  readonly items: T[] = [];
  private readonly _places = new Map<T, number>();

  get size(): number {
    return this.items.length;
  }

  has(item: T): boolean {
    return this._places.has(item);
  }

  add(item: T): void {
    if (this._places.has(item)) return;
    this._places.set(item, this.items.length);
    this.items.push(item);
  }

  remove(item: T): void {
    const place = this._places.get(item);
    if (place === undefined) return;
    const last = this.items.pop()!;
    this._places.delete(item);
    if (last === item) return;
    this.items[place] = last;
    this._places.set(last, place);
  }

  /** Keeps the objects for which the answer is true; those that come in meanwhile are asked too. */
  sweep(keeps: (item: T) => boolean): void {
    for (let i = 0; i < this.items.length; ) {
      const item = this.items[i];
      if (keeps(item)) i++;
      else this.remove(item);
    }
  }
}
