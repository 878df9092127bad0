import type { ClassRecord, TraitsRecord } from "../../playerglobal/reflection/records";
import type { FoundClass } from "./findClasses.ts";
import { Members } from "./Members.ts";
import { BUILT_IN, type Program } from "./Program.ts";
import { constructorParameters } from "./parameters.ts";
import { TypeReader } from "./TypeReader.ts";

export function describeClass(found: FoundClass, program: Program): ClassRecord {
  const { name, kind, file, start, interfaces, isDynamic } = found;
  const types = new TypeReader(found, program);
  const members = new Members(found, types);
  const parameters = constructorParameters(found, program, types);
  const record: ClassRecord = { t: kind, n: name, fa: { tr: { c: parameters, ...members.open } } };
  const notes = file.notes.get(start);
  if (notes) record.fa.tr.d = [...notes];
  if (!isEmpty(members.hidden)) record.fa.pr = members.hidden;
  const interfaceNames = interfaces.map((each) => program.typeName(each.name, found));
  if (kind === "interface") {
    if (interfaceNames.length > 0) record.bs = interfaceNames;
    return record;
  }
  record.bs = basesOf(found, program);
  if (isDynamic) record.id = 1;
  if (interfaceNames.length > 0) record.in = interfaceNames;
  if (!isEmpty(members.openStatics)) record.tr = members.openStatics;
  if (!isEmpty(members.hiddenStatics)) record.pr = members.hiddenStatics;
  return record;
}

function basesOf(found: FoundClass, program: Program): string[] {
  const names: string[] = [];
  let last = found;
  for (let at = program.baseOf(last); at && !names.includes(at.name); at = program.baseOf(at)) {
    names.push(at.name);
    last = at;
  }
  // The language's own classes are derived from under other names.
  const root = last.file.values.get(last.node?.superClass?.name)?.name;
  if (BUILT_IN.has(root)) names.push(root);
  return [...names, "Object"];
}

const isEmpty = (group: TraitsRecord): boolean => Object.keys(group).length === 0;
