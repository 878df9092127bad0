/*
 * Turns one found class into the short-keyed record that describes it for reflection. Types,
 * members, constructor parameters and names of bases are gathered first; the record is then
 * assembled from them, and flags or groups with nothing in them are left out.
 */
import type { ClassRecord, TraitsRecord } from "../../playerglobal/reflection/records";
import type { FoundClass } from "./findClasses.ts";
import { Members } from "./Members.ts";
import { BUILT_IN, type Program } from "./Program.ts";
import { constructorParameters } from "./parameters.ts";
import { TypeReader } from "./TypeReader.ts";
import { vectorMembers } from "./vectorMembers.ts";

export function describeClass(found: FoundClass, program: Program): ClassRecord {
  const { name, kind, file, start, interfaces, isDynamic, isFinal, element } = found;
  const types = new TypeReader(found, program);
  // Only a vector with an element type takes its members from the untyped one.
  const members = element ? vectorMembers(found, program) : new Members(found, types, program);
  const c = constructorParameters(found, program, types);
  const d = file.notes.get(start);
  const interfaceNames = interfaces.map((each) => program.typeName(each.name, found));
  const isInterface = kind === "interface";
  // What an interface extends stands under bs, never under in.
  const bases = isInterface ? interfaceNames : basesOf(found, program);
  return {
    t: kind,
    n: name,
    ...(isDynamic && { id: 1 }),
    ...(isFinal && { if: 1 }),
    ...(bases.length > 0 && { bs: bases }),
    ...(!isInterface && interfaceNames.length > 0 && { in: interfaceNames }),
    fa: {
      tr: { c, ...members.open, ...(d && { d: [...d] }) },
      ...(!isEmpty(members.hidden) && { pr: members.hidden }),
    },
    ...(!isEmpty(members.openStatics) && { tr: members.openStatics }),
    ...(!isEmpty(members.hiddenStatics) && { pr: members.hiddenStatics }),
  };
}

function basesOf(found: FoundClass, program: Program): string[] {
  if (found.kind === "function") return ["Function"];
  const names: string[] = [];
  let last = found;
  // Nearest base first. The check of names ends a circle: if A extends B and B extends A, A gets
  // B, A and the walk stops.
  for (let at = program.baseOf(last); at && !names.includes(at.name); at = program.baseOf(at)) {
    names.push(at.name);
    last = at;
  }
  // The language's own classes are derived from under other names.
  const root = last.file.values.get(last.node?.superClass?.name)?.name;
  if (BUILT_IN.has(root)) names.push(root);
  // Object closes the list, so a class without bases still gets one entry.
  return [...names, "Object"];
}

const isEmpty = (group: TraitsRecord): boolean => Object.keys(group).length === 0;
