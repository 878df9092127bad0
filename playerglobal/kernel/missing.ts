import { Error } from "./errors/Error";

/** Body of a member whose algorithm has not been written yet. No file may keep it for good. */
export function missing(member: string): never {
  throw new Error(`${member} is not built yet.`);
}
