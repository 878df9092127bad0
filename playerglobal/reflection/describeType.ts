/*
 * Tells programs what a class is made of, from records kept as text. `getClassInfo` parses a
 * record when it is first asked for, `describeTypeJSON` decides between the class and its
 * instances, and `traitsOf` gathers the members while walking up the base classes. `describeType`
 * turns the same description into XML, with a second one as the factory when the value is a class.
 * Records and descriptions are cached and handed out without copying, so callers must not change
 * them. The end of the module registers the functions and flags for scripts.
 */
import { define, definition, registeredNameOf } from "../kernel/definitions";
import { registerFunctions } from "../kernel/register";
import { getQualifiedClassName, getQualifiedSuperclassName } from "../language/classNames";
import { XML } from "../language/xml/XML";
import {
  type ClassRecord,
  type MemberRecord,
  type MetadataRecord,
  type ParameterRecord,
  records,
  type TraitsRecord,
} from "./records";

/**
 * Each flag is one bit, to be combined with |. A list that wasn't asked for is null in the
 * description, not empty.
 */
export const INCLUDE_BASES = 1 << 0;
export const INCLUDE_INTERFACES = 1 << 1;
export const INCLUDE_VARIABLES = 1 << 2;
export const INCLUDE_ACCESSORS = 1 << 3;
export const INCLUDE_METHODS = 1 << 4;
export const INCLUDE_METADATA = 1 << 5;
export const INCLUDE_CONSTRUCTOR = 1 << 6;
export const INCLUDE_TRAITS = 1 << 7;
/** Describes the instances of a class where the class itself is given. */
export const USE_ITRAITS = 1 << 8;
/**
 * Ends the walk before the members of Object are added, though its name stays among the bases. For
 * a class itself it also adds the accessor `prototype`.
 */
export const HIDE_OBJECT = 1 << 9;
/** Adds what is not public. */
export const INCLUDE_PRIVATES = 1 << 10;
/** What `describeType` tells. */
export const ZOVIR10_FLAGS = 0x2ff;

interface Parameter {
  readonly type: string;
  readonly optional: boolean;
}

interface Metadata {
  readonly name: string;
  readonly content: string;
  readonly value: readonly { readonly key: string; readonly value: string }[];
}

/**
 * Variables and accessors carry `access` and `type`, methods `returnType` and `parameters`.
 * `declaredBy` names the class where the walk found the member, which may be a base.
 */
interface Member {
  readonly name: string;
  readonly declaredBy: string;
  readonly access?: string;
  readonly type?: string;
  readonly returnType?: string;
  readonly parameters?: readonly Parameter[];
  readonly metadata: readonly Metadata[] | null;
}

/**
 * Null mostly means not asked for, but variables and methods are null also when there are none,
 * whereas accessors then stay an empty list.
 */
interface Traits {
  readonly bases: string[] | null;
  readonly interfaces: string[] | null;
  readonly constructor: readonly Parameter[] | null;
  readonly variables: Member[] | null;
  readonly accessors: Member[] | null;
  readonly methods: Member[] | null;
  readonly metadata: readonly Metadata[] | null;
}

/**
 * `traits` is absent when its flag isn't set. It is null only in the description of null itself.
 */
export interface TypeDescription {
  readonly name: string;
  readonly isStatic: boolean;
  readonly isFinal: boolean;
  readonly isDynamic: boolean;
  readonly traits?: Traits | null;
  readonly privates?: Traits;
}

/**
 * Holds only records that were found. A name asked for too early is looked up again, so a script
 * can still add its record later, but a text replaced after parsing has no effect.
 */
const parsed = new Map<string, ClassRecord>();
/**
 * By name, flags and side, so the walk up the bases happens once for each combination.
 */
const described = new Map<string, TypeDescription>();

/** The record of the class registered under the name, or null. */
export function getClassInfo(name: string): ClassRecord | null {
  let record = parsed.get(name);
  // Only own keys count, since a name such as "toString" would otherwise find a method of
  // Object.prototype.
  if (!record && Object.hasOwn(records, name)) {
    record = withOwner(JSON.parse(records[name]));
    parsed.set(name, record);
  }
  return record ?? null;
}

/** Members name the class that declares them; written out, that would double the size of the text. */
function withOwner(record: ClassRecord): ClassRecord {
  // Changes the freshly parsed record in place, before it enters the cache. Groups and lists that
  // a record leaves out are passed over.
  for (const group of [record.fa.tr, record.fa.pr, record.tr, record.pr]) {
    for (const member of [group?.v, group?.a, group?.m].flatMap((list) => list ?? [])) {
      member.b = record.n;
    }
  }
  return record;
}

/** Classes of asset libraries are named by the library's hash as well: nobody wants to read that. */
const displayName = (name: string): string =>
  name.replace(/^__[^.:]{32}(\.|::)(__internal(\.|::))?/, "");

/** Describes the class of a value, or a class itself; null when nothing is known of it. */
export function describeTypeJSON(value: unknown, flags: number): TypeDescription | null {
  // Null has no instances to describe, so with USE_ITRAITS the answer is null as well.
  if (value === null || value === undefined) return flags & USE_ITRAITS ? null : nothing(flags);
  const name = getQualifiedClassName(value);
  const record = getClassInfo(name);
  if (record === null) return null;
  // Only a registered class has a registered name, which tells it from an instance. USE_ITRAITS
  // turns a class back to the side of its instances.
  const isStatic = registeredNameOf(value) !== null && !(flags & USE_ITRAITS);
  // A class and its instance have the same name and may come with the same flags, so the side must
  // be part of the key.
  const key = `${name} ${flags} ${isStatic}`;
  const known = described.get(key);
  if (known) return known;
  // Where a flag isn't set, the spread is of 0, which adds no property at all. A class as a value
  // counts as final and dynamic whatever its record says.
  const description: TypeDescription = {
    name: displayName(record.n),
    isStatic,
    isFinal: isStatic || record.if === 1,
    isDynamic: isStatic || record.id === 1,
    ...(flags & INCLUDE_TRAITS && { traits: traitsOf(record, flags, isStatic, "tr") }),
    ...(flags & INCLUDE_PRIVATES && { privates: traitsOf(record, flags, isStatic, "pr") }),
  };
  described.set(key, description);
  return description;
}

function nothing(flags: number): TypeDescription {
  const empty = (flag: number): [] | null => (flags & flag ? [] : null);
  const traits: Traits = {
    bases: empty(INCLUDE_BASES),
    interfaces: empty(INCLUDE_INTERFACES),
    metadata: empty(INCLUDE_METADATA),
    constructor: null,
    variables: null,
    accessors: null,
    methods: null,
  };
  const isKnown = (flags & INCLUDE_TRAITS) !== 0;
  return {
    name: "null",
    isStatic: false,
    isFinal: true,
    isDynamic: false,
    traits: isKnown ? traits : null,
  };
}

/** Of the public members, or of the others. */
function traitsOf(
  first: ClassRecord,
  flags: number,
  isStatic: boolean,
  access: "tr" | "pr",
): Traits {
  const isPublic = access === "tr";
  // A null list makes every later push do nothing, so the walk needs no checks of flags for each
  // kind of member.
  const listFor = <T>(flag: number): T[] | null => (flags & flag ? [] : null);
  const bases = listFor<string>(INCLUDE_BASES);
  const interfaces = listFor<string>(INCLUDE_INTERFACES);
  const variables = listFor<Member>(INCLUDE_VARIABLES);
  const accessors = listFor<Member>(INCLUDE_ACCESSORS);
  const methods = listFor<Member>(INCLUDE_METHODS);
  // Goes from the class itself to its furthest base. This order decides which declaration of a
  // member wins and puts the nearest base first.
  for (let at: ClassRecord | null = first; at !== null; at = baseOf(at)) {
    if (at !== first && !isStatic) bases?.push(displayName(at.n));
    // Stands after the push above, so that Object is named as a base, and before its members would
    // be added.
    if (flags & HIDE_OBJECT && at.n === "Object") break;
    // The record holds statics directly and the members of instances under `fa`. Either may lack
    // the group asked for.
    const group: TraitsRecord = (isStatic ? at : at.fa)[access] ?? {};
    addMembers(variables, group.v, at.n, flags);
    addMembers(accessors, group.a, at.n, flags);
    addMembers(methods, group.m, at.n, flags);
    if (isStatic || !isPublic) continue;
    for (const name of at.in ?? []) {
      // Each name goes to the front: a class with A and B whose base has C gives C, B, A. An
      // interface declared again by a base is not repeated.
      if (interfaces && !interfaces.includes(name)) interfaces.unshift(name);
    }
  }
  if (isStatic && isPublic) {
    // A class as a value is an instance of Class, so these two replace the bases that the loop
    // skipped.
    bases?.push("Class", "Object");
    if (flags & HIDE_OBJECT) accessors?.push(PROTOTYPE);
  }
  const isWhole = !isStatic && isPublic;
  // Only the public side of instances has a constructor, and it is that of the class itself, not
  // of a base.
  const isMade = isWhole && (flags & INCLUDE_CONSTRUCTOR) !== 0;
  return {
    bases,
    interfaces,
    constructor: isMade ? parametersOf(first.fa.tr.c) : null,
    variables: variables?.length ? variables : null,
    accessors,
    methods: methods?.length ? methods : null,
    metadata: isWhole ? metadataOf(first.fa.tr.d, flags) : [],
  };
}

const PROTOTYPE: Member = {
  name: "prototype",
  type: "*",
  access: "readonly",
  metadata: null,
  declaredBy: "Class",
};

/**
 * A class is asked for its actual superclass. Whatever is not a function, such as an interface,
 * falls back on the first base in its record. Null, also for a base without a record, ends the
 * walk.
 */
function baseOf(record: ClassRecord): ClassRecord | null {
  const cls = definition(record.n);
  const name = typeof cls === "function" ? getQualifiedSuperclassName(cls) : record.bs?.[0];
  return name ? getClassInfo(name) : null;
}

/** The declaration nearest to the class counts. */
function addMembers(
  list: Member[] | null,
  members: readonly MemberRecord[] | undefined,
  declaredBy: string,
  flags: number,
): void {
  for (const { n: name, a: access, t: type, r: returnType, p, d } of members ?? []) {
    // The walk comes from the class upwards, so an override is already listed when the base's own
    // declaration turns up, and that one is dropped.
    if (!list || list.some((each) => each.name === name)) continue;
    const metadata = metadataOf(d, flags);
    const shared = { name, declaredBy: displayName(declaredBy), metadata };
    // Only methods have a return type in their record, "void" included; its absence marks a
    // variable or an accessor. One without a type is shown as "*".
    if (returnType === undefined) list.push({ ...shared, access, type: displayName(type ?? "*") });
    else list.push({ ...shared, returnType: displayName(returnType), parameters: parametersOf(p) });
  }
}

/**
 * Gives an empty list, not null, when metadata wasn't asked for.
 */
const metadataOf = (list: readonly MetadataRecord[] | undefined, flags: number): Metadata[] =>
  ((flags & INCLUDE_METADATA && list) || []).map(({ n: name, c: content = "", v = [] }) => ({
    name,
    content,
    value: v.map(({ k: key, v: value }) => ({ key, value })),
  }));

const parametersOf = (list: readonly ParameterRecord[] | null | undefined): Parameter[] =>
  (list ?? []).map(({ t, o }) => ({ type: displayName(t), optional: o === 1 }));

/** Describes the class of a value; of a class, its statics and, as its factory, its instances. */
export function describeType(value: unknown): XML {
  const type = describeTypeJSON(value, ZOVIR10_FLAGS);
  // Without a record only the name can be told, so the element has neither other attributes nor
  // content.
  if (type === null) return new XML(element("type", { name: getQualifiedClassName(value) }));
  const { name, isDynamic, isFinal, isStatic, traits } = type;
  // The bases come nearest first, so this is the direct superclass, or "Class" for a class itself.
  // When undefined, `element` leaves the attribute out.
  const base = traits?.bases?.[0];
  const content = elementsOf(traits);
  // The same class again, this time for its instances. An instance needs no factory, as its own
  // description already covers them.
  const made = isStatic ? describeTypeJSON(value, ZOVIR10_FLAGS | USE_ITRAITS) : null;
  if (made) content.push(element("factory", { type: made.name }, elementsOf(made.traits)));
  return new XML(element("type", { name, base, isDynamic, isFinal, isStatic }, content));
}

/** Adds what a class is made of to the element that describes it. */
function describeTraits(type: XML, traits: Traits | null): void {
  for (const text of elementsOf(traits)) type.appendChild(new XML(text));
}

/**
 * The order here is the order in the XML. Each element is text, so that `describeType` parses the
 * whole only once.
 */
function elementsOf(traits: Traits | null | undefined): string[] {
  if (!traits) return [];
  const { bases, interfaces, constructor, variables, accessors, methods, metadata } = traits;
  return [
    ...(bases ?? []).map((type) => element("extendsClass", { type })),
    ...(interfaces ?? []).map((type) => element("implementsInterface", { type })),
    ...(constructor?.length ? [element("constructor", {}, describeParameters(constructor))] : []),
    ...(variables ?? []).map(({ name, type, access, metadata }) =>
      element(
        access === "readonly" ? "constant" : "variable",
        { name, type },
        describeMetadata(metadata),
      ),
    ),
    ...(accessors ?? []).map(({ name, access, type, declaredBy, metadata }) =>
      element("accessor", { name, access, type, declaredBy }, describeMetadata(metadata)),
    ),
    ...(methods ?? []).map(({ name, declaredBy, returnType, parameters, metadata }) =>
      element("method", { name, declaredBy, returnType }, [
        ...describeParameters(parameters ?? []),
        ...describeMetadata(metadata),
      ]),
    ),
    ...describeMetadata(metadata),
  ];
}

/**
 * Key and value of each argument become attributes of an `arg`; the note's `content` is left out,
 * since it says the same in one text.
 */
const describeMetadata = (list: readonly Metadata[] | null): string[] =>
  (list ?? []).map(({ name, value }) =>
    element(
      "metadata",
      { name },
      value.map((argument) => element("arg", { ...argument })),
    ),
  );

/**
 * Positions count from 1, so the first parameter has index 1.
 */
const describeParameters = (parameters: readonly Parameter[]): string[] =>
  parameters.map(({ type, optional }, i) => element("parameter", { index: i + 1, type, optional }));

/**
 * The content is inserted as it stands, so it must already be markup, as this function returns it.
 * Attributes with the value undefined are dropped.
 */
function element(
  name: string,
  attributes: Readonly<Record<string, string | number | boolean | undefined>>,
  content: readonly string[] = [],
): string {
  const pairs = Object.entries(attributes)
    .filter(([, value]) => value !== undefined)
    .map(
      ([key, value]) =>
        ` ${key}="${String(value).replaceAll("&", "&amp;").replaceAll("<", "&lt;")}"`,
    );
  return `<${name}${pairs.join("")}>${content.join("")}</${name}>`;
}

registerFunctions("zovir.utils", { describeType });
/** Scripts that bring classes of their own add their records to these. */
define("asc::classInfo", records);
registerFunctions("asc", { getClassInfo });
registerFunctions("avmcore", { describeTypeJSON, describeTraits });
const flags = {
  INCLUDE_BASES,
  INCLUDE_INTERFACES,
  INCLUDE_VARIABLES,
  INCLUDE_ACCESSORS,
  INCLUDE_METHODS,
  INCLUDE_METADATA,
  INCLUDE_CONSTRUCTOR,
  INCLUDE_TRAITS,
  USE_ITRAITS,
  HIDE_OBJECT,
  INCLUDE_PRIVATES,
  ZOVIR10_FLAGS,
};
// Scripts find each flag under its own name, such as `avmcore::INCLUDE_BASES`.
for (const [name, flag] of Object.entries(flags)) define(`avmcore::${name}`, flag);
