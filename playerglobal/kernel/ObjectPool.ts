/** Reuses the instances of one class, so that what runs every frame allocates nothing. */
export class ObjectPool<T extends object> {
  private readonly _free: T[] = [];

  constructor(
    private readonly _create: () => T,
    private readonly _clean: ((item: T) => void) | null = null,
  ) {}

  get(): T {
    return this._free.pop() ?? this._create();
  }

  clean(item: T): void {
    this._clean?.(item);
  }

  /** Cleans the item and keeps it; the caller must not use it afterwards. */
  release(item: T): void {
    this._clean?.(item);
    this._free.push(item);
  }
}
