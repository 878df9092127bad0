import { readFileSync } from "node:fs";
import { resolve } from "node:path";
import { parseSync } from "rolldown/experimental";
import { globSync } from "tinyglobby";
import type { Plugin } from "vite";
import type {
  ClassRecord,
  MemberRecord,
  MetadataRecord,
  ParameterRecord,
  TraitsRecord,
} from "../playerglobal/reflection/records";

/*
 * What classes look like, for programs that ask while they run: read from the types in the sources.
 * A line like [Event(name="select")] in the comment above a class or a member is its metadata.
 */

const RECORDS = /\/playerglobal\/reflection\/records\.ts$/;
const PLACEHOLDER = /export const records[^;]*;/;

/** Any node of the syntax tree. */
// biome-ignore lint/suspicious/noExplicitAny: the kinds of nodes have a hundred shapes.
type Node = { readonly type: string } & Record<string, any>;

/** Metadata by the place of what follows their comment. */
type Notes = ReadonlyMap<number, readonly MetadataRecord[]>;

interface Found {
  readonly name: string;
  readonly kind: ClassRecord["t"];
  readonly file: string;
  /** The constants of the file, by name. */
  readonly tables: ReadonlyMap<string, Node>;
  readonly notes: Notes;
  /** Where the class's own notes stand. */
  readonly start: number;
  readonly node: Node | null;
  /** The table of members of classes that are made from one. */
  readonly columns: Node | null;
  readonly constants: Node | null;
  readonly options: Node | null;
  readonly bases: readonly Node[];
  /** Of classes that a helper makes: the name of the base, and how the values are converted. */
  readonly base: string | null;
  readonly properties: Node | null;
}

/** Interfaces and names of types, which are no classes. */
type Shapes = ReadonlyMap<string, Node>;

const KEYWORDS: Readonly<Record<string, string>> = {
  TSNumberKeyword: "Number",
  TSStringKeyword: "String",
  TSBooleanKeyword: "Boolean",
  TSVoidKeyword: "void",
  TSNeverKeyword: "void",
  TSObjectKeyword: "Object",
  TSTypeLiteral: "Object",
  TSArrayType: "Array",
  TSTupleType: "Array",
  TSFunctionType: "Function",
  TSTypePredicate: "Boolean",
  TSTemplateLiteralType: "String",
};
const BUILT_IN = new Set(
  "Array Boolean Class Date Function Number Object String int uint".split(" "),
);
const ALIASES: Readonly<Record<string, string>> = {
  Record: "Object",
  ReadonlyArray: "Array",
  ClassObject: "Class",
  Listener: "Function",
  RegExp: "RegExp",
};
/** Of the conversions in tables of members. */
const CONVERTED: Readonly<Record<string, string>> = {
  text: "String",
  textOrNull: "String",
  flag: "Boolean",
  arrayOrNull: "Array",
  anything: "*",
  interactive: "zovir.display::InteractiveObject",
};

/** Helpers that put a class under a name made of a shorter one, and how they do it. */
const HELPERS: Readonly<Record<string, (...args: Node[]) => string>> = {
  registerTag: (_cls, name, _version, options) =>
    `zovir.__native.format.swf.${property(options, "package")?.value ?? "tags"}::Tag${name.value}`,
  registerFilter: (_cls, name) => `zovir.__native.filters::W${name.value}`,
};

/** Helpers that make a class of its properties, and whether these can be written. */
const RECORD_CLASSES = new Map([
  ["record", "readonly"],
  ["writableRecord", "readwrite"],
]);
/** Helpers that make a class of its name alone, and what its base is. */
const MADE_CLASSES = new Map([
  ["vectorOf", "Vector$any"],
  ["vectorOfClass", "Vector$any"],
]);
const TABLE_CLASSES = new Set(["constants", "abstractConstants", "valueEvent", "enumeration"]);
const REGISTERING = new Set(["register", "registerError", "nameClass"]);

export function reflect(root = process.cwd()): Record<string, ClassRecord> {
  const found: Found[] = [];
  const shapes = new Map<string, Node>();
  const files = globSync("{playerglobal,controls,game}/**/*.ts", {
    cwd: root,
    ignore: ["**/*.test.ts", "**/testing{.ts,/**}", "**/*.cases.ts", "playerglobal/zovir/**"],
  }).sort();
  for (const file of files) collect(resolve(root, file), found, shapes);

  const byPlace = new Map(found.map((each) => [`${each.file} ${localName(each)}`, each]));
  const byName = new Map(found.map((each) => [localName(each), each]));
  /** A class of the same file comes before one of the same name elsewhere. */
  const find = (name: string, file: string): Found | undefined =>
    byPlace.get(`${file} ${name}`) ?? byName.get(name);
  const typeName = (name: string, file: string): string => {
    if (BUILT_IN.has(name)) return name;
    if (name.startsWith("Vector$")) return `__AS3__.vec::${name}`;
    return find(name, file)?.name ?? ALIASES[name] ?? "*";
  };

  const records: Record<string, ClassRecord> = {};
  for (const name of [
    "Object",
    "Array",
    "Boolean",
    "Date",
    "Function",
    "Number",
    "String",
    "int",
    "uint",
  ]) {
    const bases = name === "Object" ? {} : { bs: ["Object"] };
    records[name] = { t: "class", n: name, id: 1, ...bases, fa: { tr: { c: null } } };
  }
  for (const each of found) {
    records[each.name] ??= new Description(each, find, typeName, shapes).record();
  }
  for (const record of Object.values(records)) completeAccessors(record, records);
  return records;
}

/** A class that overrides only the getter, or only the setter, keeps its base's other half. */
function completeAccessors(record: ClassRecord, records: Record<string, ClassRecord>): void {
  for (const member of record.fa.tr.a ?? []) {
    if (member.a === "readwrite") continue;
    const inherited = (record.bs ?? [])
      .flatMap((name) => records[name]?.fa.tr.a ?? [])
      .filter(({ n, a }) => n === member.n && a !== member.a);
    if (inherited.length > 0) member.a = "readwrite";
  }
}

const localName = ({ node, name }: Found): string =>
  node?.id?.name ?? name.slice(name.lastIndexOf(":") + 1);

function collect(file: string, found: Found[], shapes: Map<string, Node>): void {
  const text = readFileSync(file, "utf8");
  const { program, comments } = parseSync(file, text);
  const notes: Notes = new Map(
    comments.flatMap(({ value, end }) => {
      const list = readNotes(value);
      return list.length > 0 ? [[end + DECLARING.exec(text.slice(end))![0].length, list]] : [];
    }),
  );
  const classes = new Map<string, Node>();
  const tables = new Map<string, Node>();
  /** Constants that are added to a class as it is made. */
  const added = new Map<Node, Node>();
  walk(program as unknown as Node, null, (node, owner) => {
    if (node.type === "ClassDeclaration" && node.id) classes.set(node.id.name, node);
    if (/^TS(Interface|TypeAlias)Declaration$/.test(node.type)) shapes.set(node.id.name, node);
    if (node.type === "VariableDeclarator") tables.set(node.id.name, plain(node.init));
    if (node.type !== "CallExpression") return;
    if (node.callee.property?.name === "assign") added.set(node.arguments[0], node.arguments[1]);
    if (node.callee.type !== "Identifier") return;
    const called: string = node.callee.name;
    const [first, second, third] = node.arguments as Node[];
    const nothing = {
      node: null,
      columns: null,
      constants: null,
      options: null,
      bases: [],
      base: null,
      properties: null,
    };
    const shared = { file, tables, notes, start: node.start, ...nothing };
    if (TABLE_CLASSES.has(called) && isText(first)) {
      const columns = called === "valueEvent" ? (tables.get(third?.name) ?? third ?? null) : null;
      found.push({ ...shared, name: first.value, kind: "class", columns, constants: second });
    } else if (RECORD_CLASSES.has(called) && isText(first)) {
      found.push({
        ...shared,
        name: first.value,
        kind: "class",
        base: second.name,
        properties: node,
        constants: added.get(node) ?? null,
      });
    } else if (MADE_CLASSES.has(called) && isText(first)) {
      const base = MADE_CLASSES.get(called)!;
      const name = base === "Vector$any" ? vectorName(first.value) : first.value;
      found.push({ ...shared, name, kind: "class", base });
    } else if (called === "declareInterface" && isText(first)) {
      const bases = (node.arguments as Node[]).slice(1);
      found.push({ ...shared, name: first.value, kind: "interface", bases });
    } else if ((REGISTERING.has(called) || HELPERS[called]) && isText(second)) {
      const name = HELPERS[called]?.(...node.arguments) ?? second.value;
      const cls = first.type === "ThisExpression" ? owner : classes.get(first.name);
      if (!cls) return;
      const argument: Node | undefined = cls.superClass?.arguments?.[0];
      const columns = argument ? (tables.get(argument.name) ?? null) : null;
      const options = called === "registerError" ? node : (third ?? null);
      found.push({ ...shared, name, kind: "class", start: cls.start, node: cls, columns, options });
    }
  });
}

const vectorName = (element: string): string =>
  `__AS3__.vec::Vector$${element.replace("::", ".").replaceAll(".", "_DOT_")}`;

/** What may stand between a comment and the class or the member that it is about. */
const DECLARING = /^\s*(?:export\s+)?(?:default\s+)?(?:const \w+ = )?/;
const NOTE = /^[\s*]*\[(\w+)(?:\((.*)\))?\]\s*$/gm;
const ARGUMENT = /(?:(\w+)\s*=\s*)?"([^"]*)"/g;

function readNotes(comment: string): MetadataRecord[] {
  return Array.from(comment.matchAll(NOTE), ([, n, c]) => {
    if (c === undefined) return { n };
    return { n, c, v: Array.from(c.matchAll(ARGUMENT), ([, k = "", v]) => ({ k, v })) };
  });
}

const isText = (node: Node | undefined): boolean =>
  node?.type === "Literal" && typeof node.value === "string";

/** Without "as const" and the like. */
const plain = (node: Node | null): Node =>
  node?.expression && /^TS/.test(node.type) ? plain(node.expression) : (node as Node);

function walk(
  node: Node,
  owner: Node | null,
  visit: (node: Node, owner: Node | null) => void,
): void {
  visit(node, owner);
  const inner = /^Class(Declaration|Expression)$/.test(node.type) ? node : owner;
  for (const value of Object.values(node)) {
    for (const child of Array.isArray(value) ? value : [value]) {
      if (typeof child?.type === "string") walk(child, inner, visit);
    }
  }
}

/** Builds the record of one class. */
class Description {
  private readonly _statics: TraitsRecord = {};
  private readonly _members: TraitsRecord = {};
  private readonly _hidden: TraitsRecord = {};
  private readonly _hiddenStatics: TraitsRecord = {};
  /** What the type parameters of the present method stand for. */
  private _generics: ReadonlyMap<string, Node | null> = new Map();

  constructor(
    private readonly _found: Found,
    private readonly _find: (name: string, file: string) => Found | undefined,
    private readonly _typeName: (name: string, file: string) => string,
    private readonly _shapes: Shapes,
  ) {}

  record(): ClassRecord {
    const { name, kind, node, columns, constants, bases, file } = this._found;
    for (const member of node?.body.body ?? []) this._add(member);
    for (const column of rowsOf(columns, this._found)) this._addColumn(column);
    this._addProperties();
    for (const { key, value } of constants?.properties ?? []) {
      if (key)
        this._put(this._statics, "v", { a: "readonly", t: this._valueType(value), n: nameOf(key) });
    }
    const record: ClassRecord = {
      t: kind,
      n: name,
      fa: { tr: { c: this._parameters(), ...this._members } },
    };
    const notes = this._found.notes.get(this._found.start);
    if (notes) record.fa.tr.d = [...notes];
    if (!isEmpty(this._hidden)) record.fa.pr = this._hidden;
    if (kind === "interface") {
      if (bases.length > 0) record.bs = bases.map((base) => this._typeName(base.name, file));
      return record;
    }
    record.bs = this._bases();
    if (this._isDynamic()) record.id = 1;
    const interfaces = property(this._found.options, "implements")?.elements as Node[] | undefined;
    if (interfaces?.length) record.in = interfaces.map((each) => this._typeName(each.name, file));
    if (!isEmpty(this._statics)) record.tr = this._statics;
    if (!isEmpty(this._hiddenStatics)) record.pr = this._hiddenStatics;
    return record;
  }

  private _isDynamic(): boolean {
    const { options } = this._found;
    // Errors are, unless they say otherwise.
    if (options?.type === "CallExpression") return options.arguments[2]?.value !== false;
    return property(options, "dynamic")?.value === true;
  }

  private _base(of: Found): Found | undefined {
    if (of.base) return this._find(of.base, of.file);
    const base: Node | undefined = of.node?.superClass;
    if (!base) return of.columns && !of.node ? this._find("Event", "") : undefined;
    if (base.type === "Identifier") return this._find(base.name, of.file);
    const [made] = base.arguments ?? [];
    return of.columns ? this._find("Event", "") : this._find(made?.name ?? "", of.file);
  }

  private _bases(): string[] {
    const names: string[] = [];
    let last = this._found;
    for (let at = this._base(last); at && !names.includes(at.name); at = this._base(at)) {
      names.push(at.name);
      last = at;
    }
    const root = last.tables.get(last.node?.superClass?.name)?.name;
    if (BUILT_IN.has(root)) names.push(root);
    return [...names, "Object"];
  }

  /** Of the nearest constructor: classes without one are made as their bases are. */
  private _parameters(): ParameterRecord[] | null {
    for (let at: Found | undefined = this._found, i = 0; at && i < 32; at = this._base(at), i++) {
      if (!at.node && at.columns) {
        const own = rowsOf(at.columns, at).map((column) => this._columnType(column));
        return [
          { t: "String" },
          ...["Boolean", "Boolean", ...own].map((t): ParameterRecord => ({ t, o: 1 })),
        ];
      }
      const made = at.node?.body.body.find((member: Node) => member.kind === "constructor");
      if (made) return this._parametersOf(made.value);
    }
    return null;
  }

  private _parametersOf({ params }: Node): ParameterRecord[] | null {
    const list = (params as Node[])
      .map((param) => (param.type === "TSParameterProperty" ? (param.parameter as Node) : param))
      .flatMap((param): ParameterRecord | ParameterRecord[] => {
        if (param.type === "RestElement") return this._restOf(param);
        const isDefaulted = param.type === "AssignmentPattern";
        const target = isDefaulted ? param.left : param;
        const t = target.typeAnnotation
          ? this._type(target.typeAnnotation)
          : this._valueType(param.right);
        return isDefaulted || param.optional ? { t, o: 1 } : { t };
      });
    return list.length > 0 ? list : null;
  }

  /** Values of a table may be listed; what else a method takes without end is not. */
  private _restOf({ typeAnnotation }: Node): ParameterRecord[] {
    const [query]: Node[] = typeAnnotation?.typeAnnotation.typeArguments?.params ?? [];
    const table = this._found.tables.get(query?.exprName?.name);
    if (!table) return [];
    return rowsOf(table, this._found).map((column) => ({ t: this._columnType(column), o: 1 }));
  }

  private _add(member: Node): void {
    if (member.type === "StaticBlock") {
      for (const { expression: call } of member.body as Node[]) {
        if (call?.callee?.name === "answer") this._addAnswers(call.arguments[0], call.arguments[1]);
      }
    }
    if (member.computed || !member.key) return;
    const name = nameOf(member.key);
    if (name === "constructor") {
      this._addParameterFields(member.value);
      return;
    }
    const group = this._groupOf(member, name);
    const d = this._notesOf(member, name);
    this._generics = new Map(
      ((member.value?.typeParameters?.params ?? []) as Node[]).map((each) => [
        nameOf(each.name),
        each.constraint,
      ]),
    );
    if (member.type === "PropertyDefinition") this._addField(member, name, d);
    else if (member.kind === "method") {
      const p = this._parametersOf(member.value);
      const r = member.value.returnType ? this._type(member.value.returnType) : "*";
      this._put(group, "m", p ? { r, ...d, p, n: name } : { r, ...d, n: name });
    } else this._addAccessor(group, member, name, d);
  }

  private _addParameterFields({ params }: Node): void {
    for (const each of params as Node[]) {
      if (each.type !== "TSParameterProperty") continue;
      const { left = each.parameter, right } = each.parameter;
      this._addField({ ...each, typeAnnotation: left.typeAnnotation, value: right }, nameOf(left));
    }
  }

  private _addField(field: Node, name: string, d: { d?: MetadataRecord[] } = {}): void {
    const t = field.typeAnnotation
      ? this._type(field.typeAnnotation)
      : this._valueType(field.value);
    const a = field.readonly ? "readonly" : "readwrite";
    // Constants are the class's. What an object does not let others change is a property.
    const kind = field.readonly && !field.static ? "a" : "v";
    this._put(this._groupOf(field, name), kind, { a, t, ...d, n: name });
  }

  private _groupOf(member: Node, name: string): TraitsRecord {
    const isPublic = !name.startsWith("_") && (member.accessibility ?? "public") === "public";
    if (member.static) return isPublic ? this._statics : this._hiddenStatics;
    return isPublic ? this._members : this._hidden;
  }

  /** Two underlines mark what only the runtime itself should touch. */
  private _notesOf(member: Node, name: string): { d?: MetadataRecord[] } {
    const notes = this._found.notes.get(member.start) ?? [];
    const all = name.startsWith("__") ? [{ n: "internal" }, ...notes] : [...notes];
    return all.length > 0 ? { d: all } : {};
  }

  private _addAccessor(
    group: TraitsRecord,
    { kind, value }: Node,
    name: string,
    d: { d?: MetadataRecord[] },
  ): void {
    const other = group.a?.find((each) => each.n === name);
    const isRead = kind === "get";
    const type = isRead ? value.returnType : value.params[0]?.typeAnnotation;
    const t = type ? this._type(type) : "*";
    if (!other) this._put(group, "a", { a: isRead ? "readonly" : "writeonly", t, ...d, n: name });
    else Object.assign(other, { a: "readwrite" }, isRead && { t });
  }

  /** Members from tables are accessors. */
  private _addColumn(column: Node): void {
    const [name, , , access] = column.elements ?? [];
    if (!isText(name) || access?.value === "hidden") return;
    const a = access?.value === "readonly" ? "readonly" : "readwrite";
    this._put(this._members, "a", { a, t: this._columnType(column), n: name.value });
  }

  /** Members that only answer, as far as they are written out. */
  private _addAnswers(target: Node, answers: Node): void {
    const group = target.type === "MemberExpression" ? this._members : this._statics;
    for (const { key, value } of answers.properties as Node[]) {
      const kind = nameOf(key);
      const a = kind === "reads" || kind === "lacks" ? "readonly" : "readwrite";
      const members: [name: string, answer: Node | null][] = isText(value)
        ? (value.value as string).split(" ").map((name) => [name, null])
        : ((value.properties ?? []) as Node[])
            .filter((each) => each.key)
            .map((each) => [nameOf(each.key), each.value]);
      for (const [n, answer] of members) {
        const isNothing = answer?.type === "Identifier" && answer.name === "undefined";
        if (kind !== "returns") this._put(group, "a", { a, t: this._valueType(answer), n });
        else this._put(group, "m", { r: isNothing ? "void" : this._valueType(answer), n });
      }
    }
  }

  private _addProperties(): void {
    const { properties: made } = this._found;
    const a = RECORD_CLASSES.get(made?.callee.name);
    for (const { key, value } of made?.arguments[2].properties ?? []) {
      if (key) this._put(this._members, "a", { a, t: this._conversionType(value), n: nameOf(key) });
    }
  }

  private _columnType(column: Node): string {
    return this._conversionType(column.elements?.[1]);
  }

  private _conversionType(convert: Node | undefined): string {
    if (convert?.type === "ArrowFunctionExpression") {
      const { returnType, body } = convert;
      return returnType ? this._type(returnType) : this._conversionType(body.arguments?.[1]);
    }
    if (convert?.callee?.name === "initially") return this._conversionType(convert.arguments[1]);
    if (convert?.type === "CallExpression" && isText(convert.arguments[0])) {
      return convert.arguments[0].value;
    }
    const local = this._found.tables.get(convert?.name);
    if (local) return this._conversionType(local);
    return CONVERTED[convert?.name] ?? this._typeName(convert?.name ?? "", this._found.file);
  }

  private _put(group: TraitsRecord, kind: "v" | "a" | "m", member: MemberRecord): void {
    group[kind] ??= [];
    const list = group[kind];
    if (!list.some((each) => each.n === member.n)) list.push(member);
  }

  private _type(node: Node): string {
    if (node.type === "TSTypeAnnotation") return this._type(node.typeAnnotation);
    if (node.type === "TSTypeOperator") return this._type(node.typeAnnotation);
    if (node.type === "TSLiteralType") return this._valueType(node.literal);
    if (node.type === "TSThisType") return this._found.name;
    if (node.type === "TSTypeReference") {
      const name: string = node.typeName.name ?? "";
      if (name === "Readonly" || name === "Partial")
        return this._type(node.typeArguments.params[0]);
      return this._nameType(name);
    }
    if (node.type === "TSUnionType") {
      const types = new Set(
        (node.types as Node[])
          .filter(({ type }) => type !== "TSNullKeyword" && type !== "TSUndefinedKeyword")
          .map((type) => this._type(type)),
      );
      return types.size === 1 ? [...types][0] : "*";
    }
    return KEYWORDS[node.type] ?? "*";
  }

  private _nameType(name: string): string {
    if (this._generics.has(name)) {
      const constraint = this._generics.get(name);
      return constraint ? this._type(constraint) : "*";
    }
    const known = this._typeName(name, this._found.file);
    const shape = known === "*" ? this._shapes.get(name) : undefined;
    if (!shape) return known;
    if (shape.type === "TSTypeAliasDeclaration") return this._type(shape.typeAnnotation);
    const isCalled = shape.body.body.some(
      (part: Node) => part.type === "TSCallSignatureDeclaration",
    );
    return isCalled ? "Function" : "Object";
  }

  private _valueType(value: Node | null | undefined): string {
    const node = value && plain(value);
    if (!node) return "*";
    if (node.type === "NewExpression")
      return this._typeName(node.callee.name ?? "", this._found.file);
    if (node.type === "Identifier") return this._valueType(this._found.tables.get(node.name));
    if (node.type === "MemberExpression" && node.object.name === "Number") return "Number";
    if (node.type === "ArrayExpression") return "Array";
    if (node.type === "ObjectExpression") return "Object";
    if (node.type === "TemplateLiteral") return "String";
    if (node.type === "UnaryExpression") return node.operator === "!" ? "Boolean" : "Number";
    if (node.type === "BinaryExpression") return "Number";
    const type = typeof node.value;
    if (node.type !== "Literal" || node.value === null) return "*";
    return type === "string" ? "String" : type === "boolean" ? "Boolean" : "Number";
  }
}

/** The rows of a table, with those of the tables that it takes in. */
function rowsOf(table: Node | null, found: Found): Node[] {
  return ((table?.elements ?? []) as Node[]).flatMap((row) =>
    row.type === "SpreadElement" ? rowsOf(found.tables.get(row.argument.name) ?? null, found) : row,
  );
}

const isEmpty = (group: TraitsRecord): boolean => Object.keys(group).length === 0;

const nameOf = (key: Node): string => String(key.name ?? key.value);

const property = (options: Node | null, name: string): Node | undefined =>
  options?.properties?.find((each: Node) => each.key?.name === name)?.value;

/** Puts the records in the place that the runtime keeps for them. */
export const reflection: Plugin = {
  name: "reflection",
  enforce: "pre",
  transform(code, id) {
    if (!RECORDS.test(id.replace(/\?.*$/, ""))) return null;
    const text = JSON.stringify(JSON.stringify(reflect()));
    return code.replace(PLACEHOLDER, `export const records = { json: ${text} };`);
  },
};
