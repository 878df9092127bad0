/** Something in a source that cannot be shown as it is; says where it stands and what to do. */
export class Refusal extends Error {
  constructor(place: string, fault: string, advice: string) {
    super(`${place}: ${fault} ${advice}`);
    this.name = "Refusal";
  }
}

/** Answers what the work answers; an error of it becomes a refusal. */
export function refusing<T>(place: string, advice: string, work: () => T): T {
  try {
    return work();
  } catch (error) {
    if (error instanceof Refusal) throw error;
    throw new Refusal(place, (error as Error).message, advice);
  }
}
