import { readFileSync } from "node:fs";
import { resolve } from "node:path";
import { parseSync } from "rolldown/experimental";
import { globSync } from "tinyglobby";
import type { Plugin } from "vite";
import type {
  ClassRecord,
  MemberRecord,
  ParameterRecord,
  TraitsRecord,
} from "../playerglobal/reflection/records";

/* What classes look like, for programs that ask while they run: read from the types in the sources. */

const RECORDS = /\/playerglobal\/reflection\/records\.ts$/;
const PLACEHOLDER = /export const records[^;]*;/;

/** Any node of the syntax tree. */
// biome-ignore lint/suspicious/noExplicitAny: the kinds of nodes have a hundred shapes.
type Node = { readonly type: string } & Record<string, any>;

interface Found {
  readonly name: string;
  readonly kind: ClassRecord["t"];
  readonly file: string;
  /** The constants of the file, by name. */
  readonly tables: ReadonlyMap<string, Node>;
  readonly node: Node | null;
  /** The table of members of classes that are made from one. */
  readonly columns: Node | null;
  readonly constants: Node | null;
  readonly options: Node | null;
  readonly bases: readonly Node[];
}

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

const TABLE_CLASSES = new Set(["constants", "valueEvent"]);
const REGISTERING = new Set(["register", "registerError", "nameClass"]);

export function reflect(root = process.cwd()): Record<string, ClassRecord> {
  const found: Found[] = [];
  const files = globSync("{playerglobal,controls,game}/**/*.ts", {
    cwd: root,
    ignore: ["**/*.test.ts", "**/testing{.ts,/**}", "**/*.cases.ts", "playerglobal/zovir/**"],
  }).sort();
  for (const file of files) collect(resolve(root, file), found);

  const byPlace = new Map(found.map((each) => [`${each.file} ${localName(each)}`, each]));
  const byName = new Map(found.map((each) => [localName(each), each]));
  /** A class of the same file comes before one of the same name elsewhere. */
  const find = (name: string, file: string): Found | undefined =>
    byPlace.get(`${file} ${name}`) ?? byName.get(name);
  const typeName = (name: string, file: string): string =>
    BUILT_IN.has(name) ? name : (find(name, file)?.name ?? ALIASES[name] ?? "*");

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
    records[each.name] ??= new Description(each, find, typeName).record();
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

function collect(file: string, found: Found[]): void {
  const { program } = parseSync(file, readFileSync(file, "utf8"));
  const classes = new Map<string, Node>();
  const tables = new Map<string, Node>();
  walk(program as unknown as Node, null, (node, owner) => {
    if (node.type === "ClassDeclaration" && node.id) classes.set(node.id.name, node);
    if (node.type === "VariableDeclarator") tables.set(node.id.name, plain(node.init));
    if (node.type !== "CallExpression" || node.callee.type !== "Identifier") return;
    const called: string = node.callee.name;
    const [first, second, third] = node.arguments as Node[];
    const nothing = { node: null, columns: null, constants: null, options: null, bases: [] };
    const shared = { file, tables, ...nothing };
    if (TABLE_CLASSES.has(called) && isText(first)) {
      const columns = third && (tables.get(third.name) ?? third);
      found.push({ ...shared, name: first.value, kind: "class", columns, constants: second });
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
      found.push({ ...shared, name, kind: "class", node: cls, columns, options });
    }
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

  constructor(
    private readonly _found: Found,
    private readonly _find: (name: string, file: string) => Found | undefined,
    private readonly _typeName: (name: string, file: string) => string,
  ) {}

  record(): ClassRecord {
    const { name, kind, node, columns, constants, bases, file } = this._found;
    for (const member of node?.body.body ?? []) this._add(member);
    for (const column of rowsOf(columns, this._found)) this._addColumn(column);
    for (const { key, value } of constants?.properties ?? []) {
      if (key)
        this._put(this._statics, "v", { a: "readonly", t: this._valueType(value), n: nameOf(key) });
    }
    const record: ClassRecord = {
      t: kind,
      n: name,
      fa: { tr: { c: this._parameters(), ...this._members } },
    };
    if (kind === "interface") {
      if (bases.length > 0) record.bs = bases.map((base) => this._typeName(base.name, file));
      return record;
    }
    record.bs = this._bases();
    if (this._isDynamic()) record.id = 1;
    const interfaces = property(this._found.options, "implements")?.elements as Node[] | undefined;
    if (interfaces?.length) record.in = interfaces.map((each) => this._typeName(each.name, file));
    if (Object.keys(this._statics).length > 0) record.tr = this._statics;
    return record;
  }

  private _isDynamic(): boolean {
    const { options } = this._found;
    // Errors are, unless they say otherwise.
    if (options?.type === "CallExpression") return options.arguments[2]?.value !== false;
    return property(options, "dynamic")?.value === true;
  }

  private _base(of: Found): Found | undefined {
    const base: Node | undefined = of.node?.superClass;
    if (!base) return of.columns && !of.node ? this._find("Event", "") : undefined;
    if (base.type === "Identifier") return this._find(base.name, of.file);
    const [made] = base.arguments ?? [];
    return of.columns ? this._find("Event", "") : this._find(made?.name ?? "", of.file);
  }

  private _bases(): string[] {
    const names: string[] = [];
    for (let at = this._base(this._found); at && names.length < 32; at = this._base(at)) {
      if (names.includes(at.name)) break;
      names.push(at.name);
    }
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
    if (member.computed || !member.key) return;
    const name = nameOf(member.key);
    if (name.startsWith("_") || name === "constructor") return;
    if (member.accessibility === "private" || member.accessibility === "protected") return;
    const group = member.static ? this._statics : this._members;
    if (member.type === "PropertyDefinition") {
      const t = member.typeAnnotation
        ? this._type(member.typeAnnotation)
        : this._valueType(member.value);
      this._put(group, "v", { a: member.readonly ? "readonly" : "readwrite", t, n: name });
    } else if (member.kind === "method") {
      const p = this._parametersOf(member.value);
      const r = member.value.returnType ? this._type(member.value.returnType) : "*";
      this._put(group, "m", p ? { r, p, n: name } : { r, n: name });
    } else this._addAccessor(group, member, name);
  }

  private _addAccessor(group: TraitsRecord, { kind, value }: Node, name: string): void {
    const other = group.a?.find((each) => each.n === name);
    const isRead = kind === "get";
    const type = isRead ? value.returnType : value.params[0]?.typeAnnotation;
    const t = type ? this._type(type) : "*";
    if (!other) this._put(group, "a", { a: isRead ? "readonly" : "writeonly", t, n: name });
    else Object.assign(other, { a: "readwrite" }, isRead && { t });
  }

  /** Members from tables are accessors. */
  private _addColumn(column: Node): void {
    const [name, , , access] = column.elements ?? [];
    if (!isText(name) || access?.value === "hidden") return;
    const a = access?.value === "readonly" ? "readonly" : "readwrite";
    this._put(this._members, "a", { a, t: this._columnType(column), n: name.value });
  }

  private _columnType(column: Node): string {
    const convert: Node | undefined = column.elements?.[1];
    if (convert?.type === "CallExpression" && isText(convert.arguments[0])) {
      return convert.arguments[0].value;
    }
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
      return this._typeName(name, this._found.file);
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

  private _valueType(value: Node | null | undefined): string {
    const node = value && plain(value);
    if (!node) return "*";
    if (node.type === "NewExpression")
      return this._typeName(node.callee.name ?? "", this._found.file);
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
