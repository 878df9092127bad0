/*
 * Sorts the members of one class into four groups of records, split by whether they are open and
 * whether they are static. The constructor does all the work in a fixed order: signatures of the
 * interface, the class body, rows of the table, then the helper's properties and constants. The
 * first record of a name in a list stays, so that order decides whose type counts; only the two
 * halves of an accessor are merged. Types come from the TypeReader, which has to enter a member
 * before the types in it are read.
 */
import type {
  MemberRecord,
  MetadataRecord,
  TraitsRecord,
} from "../../playerglobal/reflection/records";
import type { FoundClass } from "./findClasses.ts";
import type { Program } from "./Program.ts";
import { parametersOf } from "./parameters.ts";
import { isText, type Node, nameOf } from "./syntax.ts";
import type { TypeReader } from "./TypeReader.ts";

/** Every event that carries values has these, unless its table says that they are the base's. */
const EVENT_METHODS: readonly MemberRecord[] = [
  { r: "zovir.events::Event", n: "clone" },
  { r: "String", n: "toString" },
];
/** Programs reach the elements of an object by these. */
const ELEMENT_METHOD = /^__(has|get|set|delete|(pre|post)(inc|dec))(__F)?$/;

/**
 * The members of a class: those written in it or in an interface of its name, and those that helpers
 * make of tables.
 */
export class Members {
  /**
   * The groups begin without lists: put makes "v" (variables), "a" (accessors) or "m" (methods)
   * with the first member of that kind.
   */
  readonly open: TraitsRecord = {};
  readonly hidden: TraitsRecord = {};
  readonly openStatics: TraitsRecord = {};
  readonly hiddenStatics: TraitsRecord = {};

  constructor(
    private readonly _class: FoundClass,
    private readonly _types: TypeReader,
    program: Program,
  ) {
    const { node, file, columns, properties, constants, access, inherited } = _class;
    // A property signature and a table row of the same name both land under "a". Read first, the
    // type written in the interface wins over the one that the row's conversion gives.
    for (const member of program.signaturesOf(_class)) this._addSignature(member);
    for (const member of node?.body.body ?? []) this._add(member);
    for (const column of file.rowsOf(columns)) this._addColumn(column);
    // Without a class body there is no static block that could call describeEvent, so the table
    // alone brings the methods in.
    if (columns && !node) this._addEventMethods(inherited);
    for (const { key, value } of properties?.properties ?? []) {
      // A spread in the literal has no key, and what it would bring is left out.
      if (!key) continue;
      put(this.open, "a", { a: access, t: _types.ofConversion(value), n: nameOf(key) });
    }
    for (const { key, value } of constants?.properties ?? []) {
      if (!key) continue;
      put(this.openStatics, "v", { a: "readonly", t: _types.ofConstant(value), n: nameOf(key) });
    }
  }

  private _add(member: Node): void {
    // Read for its calls to helpers alone. Having no key, the block itself is dropped by the check
    // for private members below.
    if (member.type === "StaticBlock") {
      for (const { expression: call } of member.body as Node[]) {
        const helper = call?.callee?.name;
        if (helper === "answer") this._addAnswers(call.arguments[0], call.arguments[1]);
        if (helper === "describeEvent") this._addEventMethods([]);
      }
    }
    const notes = this._class.file.notes.get(member.start) ?? [];
    const isPrivate = !member.key || member.key.type === "PrivateIdentifier";
    if (member.computed || isPrivate || notes.some(({ n }) => n === "Exclude")) return;
    const name = nameOf(member.key);
    // Before any type is read: it replaces the type parameters of the member before, which would
    // otherwise still be looked up here.
    this._types.enterMember(member);
    if (name === "constructor") this._addParameterFields(member.value);
    // "TSAbstractPropertyDefinition" is one, too.
    else if (member.type.endsWith("PropertyDefinition")) this._addField(member, name);
    else if (member.kind === "method") this._addMethod(member, name);
    else this._addAccessor(member, name);
  }

  private _addSignature(member: Node): void {
    const name = nameOf(member.key);
    // A signature carries its parameters and return type itself, a class member carries them under
    // "value". Pointing "value" back at the signature lets _addMethod and _addAccessor serve both.
    const written = { ...member, value: member };
    this._types.enterMember(written);
    if (member.kind === "method") this._addMethod(written, name);
    else if (member.kind) this._addAccessor(written, name);
    else {
      // No kind means a plain property. It is listed as open whatever its name, and without notes.
      const t = this._types.ofDeclaration(member.typeAnnotation, null);
      put(this.open, "a", { a: member.readonly ? "readonly" : "readwrite", t, n: name });
    }
  }

  private _addEventMethods(inherited: readonly string[]): void {
    for (const method of EVENT_METHODS) {
      if (!inherited.includes(method.n)) put(this.open, "m", method);
    }
  }

  private _addParameterFields({ params }: Node): void {
    for (const each of params as Node[]) {
      if (each.type !== "TSParameterProperty") continue;
      // A parameter with a default, as in "private x = 5", is a pattern with a left and a right
      // side. Without a default there is no left, and the parameter itself is taken.
      const { left = each.parameter, right } = each.parameter;
      this._addField({ ...each, typeAnnotation: left.typeAnnotation, value: right }, nameOf(left));
    }
  }

  private _addField(field: Node, name: string): void {
    // "static readonly MAX = 5" becomes a "uint", but with ": number" written out it is a
    // "Number": a written type goes before the value.
    const isConstant = field.static && field.readonly && !field.typeAnnotation;
    const t = isConstant
      ? this._types.ofConstant(field.value)
      : this._types.ofDeclaration(field.typeAnnotation, field.value);
    const a = field.readonly ? "readonly" : "readwrite";
    // Constants are the class's. What an object does not let others change is a property.
    const kind = field.readonly && !field.static ? "a" : "v";
    put(this._groupOf(field, name), kind, { a, t, ...this._notesOf(field, name), n: name });
  }

  private _addMethod(method: Node, name: string): void {
    const p = parametersOf(method.value, this._class, this._types);
    const r = this._types.ofDeclaration(method.value.returnType, null);
    const d = this._notesOf(method, name);
    put(this._groupOf(method, name), "m", { r, ...d, ...(p && { p }), n: name });
  }

  private _addAccessor(accessor: Node, name: string): void {
    const { kind, value } = accessor;
    const group = this._groupOf(accessor, name);
    // Getter and setter meet here as one record. A setter alone is "writeonly"; when its getter
    // follows, the record turns "readwrite" and takes the getter's type. In the other order the
    // getter's type is kept. Both halves must fall into the same group to find each other.
    const other = group.a?.find((each) => each.n === name);
    const isRead = kind === "get";
    const type = isRead ? value.returnType : value.params[0]?.typeAnnotation;
    const t = this._types.ofDeclaration(type, null);
    if (other) Object.assign(other, { a: "readwrite" }, isRead && { t });
    else {
      const a = isRead ? "readonly" : "writeonly";
      put(group, "a", { a, t, ...this._notesOf(accessor, name), n: name });
    }
  }

  private _groupOf(member: Node, name: string): TraitsRecord {
    // A leading underline hides a member even if it is declared public. Without a modifier it
    // counts as public.
    const isOpen = !name.startsWith("_") && (member.accessibility ?? "public") === "public";
    if (member.static) return isOpen ? this.openStatics : this.hiddenStatics;
    return isOpen ? this.open : this.hidden;
  }

  /** Two underlines mark what only the runtime itself should touch. */
  private _notesOf({ start }: Node, name: string): { d?: MetadataRecord[] } {
    // A copy, since the array belongs to the file and unshift would change it there. For "__get"
    // the result begins with "accessible", then "internal", then the written notes.
    const notes = [...(this._class.file.notes.get(start) ?? [])];
    if (name.startsWith("__")) notes.unshift({ n: "internal" });
    if (ELEMENT_METHOD.test(name)) notes.unshift({ n: "accessible" });
    return notes.length > 0 ? { d: notes } : {};
  }

  private _addColumn(column: Node): void {
    // A row holds the name, the conversion, an entry not used here, and the access. Without an
    // access the member is a "readwrite" accessor; "constant" gives a "readonly" variable.
    const [name, , , access] = column.elements ?? [];
    const kind = access?.value;
    if (!isText(name) || kind === "hidden") return;
    const a = kind === "readonly" || kind === "constant" ? "readonly" : "readwrite";
    const t = this._types.ofColumn(column);
    const isVariable = ["variable", "unset", "constant"].includes(kind);
    const member = { a, t, ...this._notesOf(column, name.value), n: name.value };
    put(this.open, isVariable ? "v" : "a", member);
  }

  /** Members that only answer, as far as they are written out. */
  private _addAnswers(target: Node, answers: Node): void {
    // A target like "Name.prototype" is a member expression and means the objects; a bare name
    // means the class itself.
    const group = target.type === "MemberExpression" ? this.open : this.openStatics;
    for (const { key, value } of answers.properties as Node[]) {
      const kind = nameOf(key);
      const a = kind === "reads" || kind === "lacks" ? "readonly" : "readwrite";
      for (const [n, answer] of answersOf(value)) {
        const isNothing = answer?.type === "Identifier" && answer.name === "undefined";
        // Takes the declared field out of the variables, so that the name is not listed twice.
        // Only a field above the static block is there to be found. With neither a field nor an
        // answer the type is "*".
        const t = takeVariable(group, n)?.t ?? this._types.ofValue(answer);
        if (kind === "returns") put(group, "m", { r: isNothing ? "void" : t, n });
        else put(group, "a", { a, t, n });
      }
    }
  }
}

/** Names in a text, or with what they answer. */
function answersOf(value: Node): [name: string, answer: Node | null][] {
  // "a b" gives the names a and b with no answer, so that their type can come only from a declared
  // field.
  if (isText(value)) return (value.value as string).split(" ").map((name) => [name, null]);
  return ((value.properties ?? []) as Node[])
    .filter(({ key }) => key)
    .map(({ key, value }) => [nameOf(key), value]);
}

/** A member that answers may be declared as a field, for its type. */
function takeVariable(group: TraitsRecord, name: string): MemberRecord | undefined {
  const found = group.v?.find(({ n }) => n === name);
  if (found) group.v = group.v?.filter((each) => each !== found);
  return found;
}

/** The first member of a name counts. */
function put(group: TraitsRecord, kind: "v" | "a" | "m", member: MemberRecord): void {
  // Names are compared within one list only: a variable and an accessor of the same name would
  // both stay.
  group[kind] ??= [];
  const list = group[kind];
  if (!list.some((each) => each.n === member.n)) list.push(member);
}
