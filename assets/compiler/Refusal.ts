/** Something in a source that cannot be shown as it is; says where it stands and what to do. */
export class Refusal extends Error {
  constructor(place: string, fault: string, advice: string) {
    super(`${place}: ${fault} ${advice}`);
    this.name = "Refusal";
  }
}
