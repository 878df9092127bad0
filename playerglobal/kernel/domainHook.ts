/** Finds definitions in the current application domain, which may hold those of loaded content. */
interface DomainHook {
  /** Throws when the name is unknown; never answers null. */
  getDefinition(name: string): unknown;
}
/** `ApplicationDomain` fills it; while it is empty, only the registered definitions are found. */
export const domainHook: { current: DomainHook | null } = { current: null };
