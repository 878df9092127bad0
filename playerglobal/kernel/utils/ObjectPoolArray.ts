/** Reuses lists of one length, so that a rasteriser's records allocate nothing. */
export class ObjectPoolArray<T = number> {
  private readonly _lists: T[][] = [];
  private _used = 0;

  constructor(private readonly _length: number) {}

  /** A list of the values that the source holds from the offset on. */
  getA(source: ArrayLike<T>, offset: number): T[] {
    const list = this._next();
    for (let i = 0; i < this._length; i++) list[i] = source[offset + i];
    return list;
  }

  get(...values: readonly T[]): T[] {
    return this.getA(values, 0);
  }

  /** Takes back every list that was handed out; none may be in use any longer. */
  free(): void {
    this._used = 0;
  }

  private _next(): T[] {
    if (this._used === this._lists.length) this._lists.push([]);
    return this._lists[this._used++];
  }
}
