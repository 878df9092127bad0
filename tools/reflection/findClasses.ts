import type { ClassRecord, MemberRecord } from "../../playerglobal/reflection/records";
import type { SourceFile } from "./SourceFile.ts";
import { isText, type Node, property } from "./syntax.ts";

export interface FoundClass {
  readonly name: string;
  readonly kind: ClassRecord["t"];
  readonly file: SourceFile;
  /** Where its metadata stand. */
  readonly start: number;
  /** The class as it is written; helpers make others from tables. */
  readonly node: Node | null;
  /** The name of the base of a class that a helper makes. */
  readonly base: string | null;
  readonly isDynamic: boolean;
  /** Those that a class implements, or an interface extends. */
  readonly interfaces: readonly Node[];
  readonly constants: Node | null;
  /** The values of an event: a row for each has its name, conversion and access. */
  readonly columns: Node | null;
  /** Of an event that needs not be told its type. */
  readonly hasType: boolean;
  /** The properties of a record, each with its conversion. */
  readonly properties: Node | null;
  readonly access: MemberRecord["a"];
}

/** What is special about a class, from the call that names it; null when that names none. */
type Reader = (
  args: readonly Node[],
  file: SourceFile,
  owner: Node | null,
) => (Partial<FoundClass> & { readonly name: string }) | null;

const NOTHING = {
  kind: "class",
  node: null,
  base: null,
  isDynamic: false,
  interfaces: [],
  constants: null,
  columns: null,
  hasType: false,
  properties: null,
  access: "readonly",
} as const;

const readTable: Reader = ([name, constants]) =>
  isText(name) ? { name: name.value, constants } : null;

const readEvent: Reader = ([name, constants, columns, options], { values }) =>
  isText(name)
    ? {
        name: name.value,
        constants,
        columns: values.get(columns?.name) ?? columns ?? null,
        hasType: property(options, "type") !== undefined,
      }
    : null;

const readRecord =
  (access: MemberRecord["a"]): Reader =>
  ([name, base, properties]) =>
    isText(name) ? { name: name.value, base: base.name, properties, access } : null;

const readVector: Reader = ([element]) => {
  if (!isText(element)) return null;
  const name = element.value.replace("::", ".").replaceAll(".", "_DOT_");
  return { name: `__AS3__.vec::Vector$${name}`, base: "Vector$any" };
};

const readInterface: Reader = ([name, ...interfaces]) =>
  isText(name) ? { name: name.value, kind: "interface", interfaces } : null;

/** Of a class that is written out. Some helpers put it under a name made of a shorter one. */
const readClass =
  (fullName = (name: string, _options: Node | undefined): string => name): Reader =>
  ([self, name, ...rest], { classes, values }, owner) => {
    const node = self?.type === "ThisExpression" ? owner : classes.get(self?.name);
    if (!node || !isText(name)) return null;
    const options = rest.at(-1);
    return {
      name: fullName(name.value, options),
      node,
      start: node.start,
      columns: values.get(node.superClass?.arguments?.[0]?.name) ?? null,
      isDynamic: property(options, "dynamic")?.value === true,
      interfaces: property(options, "implements")?.elements ?? [],
    };
  };

/** Errors are dynamic, unless they say otherwise. */
const readError: Reader = (args, file, owner) => {
  const found = readClass()(args, file, owner);
  return found && { ...found, isDynamic: args[2]?.value !== false };
};

const readers = new Map<string, Reader>([
  ["register", readClass()],
  ["nameClass", readClass()],
  ["registerError", readError],
  ["registerFilter", readClass((name) => `zovir.__native.filters::W${name}`)],
  [
    "registerTag",
    readClass((name, options) => {
      const inner = property(options, "package")?.value ?? "tags";
      return `zovir.__native.format.swf.${inner}::Tag${name}`;
    }),
  ],
  ["constants", readTable],
  ["abstractConstants", readTable],
  ["enumeration", readTable],
  ["valueEvent", readEvent],
  ["record", readRecord("readonly")],
  ["writableRecord", readRecord("readwrite")],
  ["vectorOf", readVector],
  ["vectorOfClass", readVector],
  ["declareInterface", readInterface],
]);

/** Classes are where a helper of the class model gives them their names. */
export function findClasses(file: SourceFile): FoundClass[] {
  /** Constants that are added to a class as it is made. */
  const added = new Map<Node, Node>();
  for (const { node } of file.calls) {
    if (node.callee.property?.name === "assign") added.set(node.arguments[0], node.arguments[1]);
  }
  return file.calls.flatMap(({ node, owner }): FoundClass[] => {
    const found = readers.get(node.callee.name)?.(node.arguments, file, owner);
    const constants = added.get(node) ?? null;
    return found ? [{ ...NOTHING, file, start: node.start, constants, ...found }] : [];
  });
}
