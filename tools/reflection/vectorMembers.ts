/*
 * Makes the member groups of a vector with one element type out of the class of its base. The
 * methods are read from the base's source, then changed: most get a mark in their metadata, and
 * the accessors and statics get types of their own.
 */
import type { MemberRecord } from "../../playerglobal/reflection/records";
import type { FoundClass } from "./findClasses.ts";
import { Members } from "./Members.ts";
import type { Program } from "./Program.ts";
import { TypeReader } from "./TypeReader.ts";

const IGNORED = { n: "__ignore__" };

/** A vector of one type declares the methods of the untyped vector anew, for its own elements. */
export function vectorMembers(
  found: FoundClass,
  program: Program,
): Pick<Members, "open" | "hidden" | "openStatics" | "hiddenStatics"> {
  const { node, file } = program.baseOf(found)!;
  // Node and file must come from the same class, since the types are looked up in that file; name
  // and element stay the vector's.
  const own = { ...found, node, file };
  const { open, hidden, openStatics } = new Members(own, new TypeReader(own, program), program);
  const ignored = (member: MemberRecord) => ({ ...member, d: [IGNORED, ...(member.d ?? [])] });
  const methods = (open.m ?? []).map((each) =>
    /^(push|unshift)$/.test(each.n) ? each : ignored(each),
  );
  const elementMethod = (name: string) => hidden.m!.find(({ n }) => n === name)!;
  const get = { ...elementMethod("__get"), r: "*" };
  // An int index, then a value of the element type.
  const set = { ...elementMethod("__set"), p: [{ t: "int" }, { t: found.element! }] };
  return {
    open: { m: methods },
    hidden: { m: found.hasDefault ? [get, ignored(set)] : [ignored(set)] },
    openStatics: { m: openStatics.m?.map((each) => ({ ...each, r: found.name })) },
    hiddenStatics: {},
  };
}
