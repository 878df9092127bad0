import type { ClassRecord, MemberRecord } from "../../playerglobal/reflection/records";
import type { SourceFile } from "./SourceFile.ts";
import { isText, type Node, nameOf, property } from "./syntax.ts";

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
  readonly isFinal: boolean;
  /** Those that a class implements, or an interface extends. */
  readonly interfaces: readonly Node[];
  readonly constants: Node | null;
  /** The values of an event: a row for each has its name, conversion and access. */
  readonly columns: Node | null;
  /** Of an event that needs not be told its type. */
  readonly hasType: boolean;
  /** Methods that an event does not have for itself. */
  readonly inherited: readonly string[];
  /** The properties of a record, each with its conversion. */
  readonly properties: Node | null;
  readonly access: MemberRecord["a"];
  /** The type of a vector's elements, and whether it has a value for empty places. */
  readonly element: string | null;
  readonly hasDefault: boolean;
}

type Found = Partial<FoundClass> & { readonly name: string };

/** What is special about a class, from the call that names it; null when that names none. */
type Reader = (
  args: readonly Node[],
  file: SourceFile,
  owner: Node | null,
) => Found | readonly Found[] | null;

const NOTHING = {
  kind: "class",
  node: null,
  base: null,
  isDynamic: false,
  isFinal: false,
  interfaces: [],
  constants: null,
  columns: null,
  hasType: false,
  inherited: [],
  properties: null,
  access: "readonly",
  element: null,
  hasDefault: false,
} as const;

const ACTIONS = "zovir.__native.format.swf.data.actions";

/** Of a class whose first argument is its name. */
const named =
  (read: (name: string, args: readonly Node[], file: SourceFile) => Partial<FoundClass>): Reader =>
  ([first, ...args], file) => {
    const name = file.textOf(first);
    return name === null ? null : { name, ...read(name, args, file) };
  };

const readTable = named((_name, [constants]) => ({ constants, isFinal: true }));

const readEvent = named((_name, [constants, columns, options], { values }) => {
  const inherits = property(options, "inherits");
  const inherited: Node[] = values.get(inherits?.name)?.elements ?? inherits?.elements ?? [];
  return {
    constants,
    columns: values.get(columns?.name) ?? columns ?? null,
    hasType: property(options, "type") !== undefined,
    inherited: inherited.map(({ value }) => value),
  };
});

const readRecord = (access: MemberRecord["a"]): Reader =>
  named((_name, [base, properties]) => ({ base: base.name, properties, access }));

const readVector = named((element, [options]) => ({
  name: `__AS3__.vec::Vector$${element.replace("::", ".").replaceAll(".", "_DOT_")}`,
  base: "Vector$any",
  element: element.startsWith("Vector$") ? `__AS3__.vec::${element}` : element,
  hasDefault: property(options, "default") !== undefined,
}));

const readInterface = named((_name, interfaces) => ({ kind: "interface", interfaces }));

/** Functions of a package have records, too. */
const readFunctions: Reader = ([path, functions]) =>
  ((functions.properties ?? []) as Node[]).flatMap(({ key }) =>
    key && isText(path) ? { name: `${path.value}::${nameOf(key)}`, kind: "function" } : [],
  );

/** Of a class that is written out. Some helpers put it under a name made of a shorter one. */
const readClass =
  (fullName = (name: string, _options: Node | undefined): string => name) =>
  ([self, first, ...rest]: readonly Node[], file: SourceFile, owner: Node | null) => {
    const node = self?.type === "ThisExpression" ? owner : file.classes.get(self?.name);
    const name = file.textOf(first);
    if (!node || name === null) return null;
    const options = rest.at(-1);
    return {
      name: fullName(name, options),
      node,
      start: node.start,
      columns: file.values.get(node.superClass?.arguments?.[0]?.name) ?? null,
      isDynamic: property(options, "dynamic")?.value === true,
      interfaces: property(options, "implements")?.elements ?? [],
    };
  };

/** Errors are dynamic, unless they say otherwise. */
const readError: Reader = (args, file, owner) => {
  const found = readClass()(args, file, owner);
  return found && { ...found, isDynamic: args[2]?.value !== false };
};

const readAction: Reader = ([self, , version, name, ...interfaces], file, owner) => {
  const found = readClass()([self, name], file, owner);
  const path = `${ACTIONS}.swf${version?.value}`;
  return found && { ...found, name: `${path}::Action${found.name}`, interfaces };
};

/** Of one or more actions that a helper makes. */
const readActions: Reader = ([, version, names]) =>
  (names.value as string)
    .split(" ")
    .map((name) => ({ name: `${ACTIONS}.swf${version.value}::Action${name}`, base: "Action" }));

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
  ["registerAction", readAction],
  ["plainActions", readActions],
  ["fieldAction", readActions],
  ["branchAction", readActions],
  ["constants", readTable],
  ["abstractConstants", readTable],
  ["enumeration", readTable],
  ["valueEvent", readEvent],
  ["record", readRecord("readonly")],
  ["writableRecord", readRecord("readwrite")],
  ["vectorOf", readVector],
  ["vectorOfClass", readVector],
  ["declareInterface", readInterface],
  ["registerFunctions", readFunctions],
]);

/** Classes are where a helper of the class model gives them their names. */
export function findClasses(file: SourceFile): FoundClass[] {
  /** Constants that are added to a class as it is made. */
  const added = new Map<Node, Node>();
  for (const { node } of file.calls) {
    if (node.callee.property?.name === "assign") added.set(node.arguments[0], node.arguments[1]);
  }
  return file.calls.flatMap(({ node, owner }): FoundClass[] => {
    const found = readers.get(node.callee.name)?.(node.arguments, file, owner) ?? [];
    const constants = added.get(node) ?? null;
    return [found].flat().map((each) => ({
      ...NOTHING,
      file,
      start: node.start,
      constants,
      ...each,
    }));
  });
}
