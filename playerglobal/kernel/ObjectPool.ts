/** A method's type, so that the pool of a subclass can stand where the base's is declared. */
type Step<T> = { run(item: T): void }["run"];

/** Reuses the instances of one class, so that what runs every frame allocates nothing. */
export class ObjectPool<T extends object> {
  private readonly _free: T[] = [];

  constructor(
    private readonly _create: () => T,
    private readonly _clean: Step<T> | null = null,
  ) {}

  get(): T {
    return this._free.pop() ?? this._create();
  }

  clean(item: T): T {
    this._clean?.(item);
    return item;
  }

  /** Cleans the item and keeps it; the caller must not use it afterwards. */
  release(item: T): void {
    this._clean?.(item);
    this._free.push(item);
  }
}
