/*
 * Turns syntax nodes into the type names that programs see. There is one way in for each place a
 * type can be told from: an annotation, a value, or the conversion in a table row. They call one
 * another until a keyword, a literal or a class name settles it, and what stays unknown becomes
 * "*". The only state that changes is the set of type parameters, so enterMember has to run before
 * the types of a member are read.
 */
import type { FoundClass } from "./findClasses.ts";
import type { Program } from "./Program.ts";
import { isText, type Node, nameOf, plain } from "./syntax.ts";

/**
 * For nodes whose kind alone decides. Element types are lost: "string[]" and "[number, number]"
 * are both "Array".
 */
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
/** Of the conversions in tables of members. */
const CONVERTED: Readonly<Record<string, string>> = {
  text: "String",
  textOrNull: "String",
  flag: "Boolean",
  arrayOrNull: "Array",
  anything: "*",
  interactive: "zovir.display::InteractiveObject",
};

/** Tells what programs call the types in a class; "*" where they have no name for one. */
export class TypeReader {
  /** What the type parameters of the present method stand for. */
  private _generics: ReadonlyMap<string, Node | null> = new Map();

  constructor(
    private readonly _class: FoundClass,
    private readonly _program: Program,
  ) {}

  /**
   * For "find<K extends string>(key: K)" K is kept with its constraint and reads as "String". The
   * whole map is replaced, so a member without type parameters clears those of the last one.
   */
  enterMember({ value }: Node): void {
    const parameters: Node[] = value?.typeParameters?.params ?? [];
    this._generics = new Map(parameters.map((each) => [nameOf(each.name), each.constraint]));
  }

  /** Of what is declared with a type, or else by its value. */
  ofDeclaration(typeAnnotation: Node | null | undefined, value: Node | null | undefined): string {
    return typeAnnotation ? this.ofType(typeAnnotation) : this.ofValue(value);
  }

  ofType(node: Node): string {
    switch (node.type) {
      case "TSTypeAnnotation":
      // "readonly string[]" is an operator around the array type, and so reads as "Array".
      case "TSTypeOperator":
        return this.ofType(node.typeAnnotation);
      case "TSLiteralType":
        return this.ofValue(node.literal);
      case "TSThisType":
        return this._class.name;
      case "TSTypeReference":
        return this._ofReference(node);
      case "TSUnionType":
        return this._ofUnion(node);
      default:
        return KEYWORDS[node.type] ?? "*";
    }
  }

  ofValue(value: Node | null | undefined): string {
    const node = value && plain(value);
    switch (node?.type) {
      case "NewExpression":
        return this._program.typeName(node.callee.name ?? "", this._class);
      // Follows a name to what this file sets it to. Names from elsewhere, and "undefined", are
      // not among the values and give "*".
      case "Identifier":
        return this.ofValue(this._class.file.values.get(node.name));
      case "MemberExpression":
        return node.object.name === "Number" ? "Number" : "*";
      case "ArrayExpression":
        return "Array";
      case "ObjectExpression":
        return "Object";
      case "TemplateLiteral":
        return "String";
      case "UnaryExpression":
        return node.operator === "!" ? "Boolean" : "Number";
      case "BinaryExpression":
        return "Number";
      case "Literal":
        return node.value === null ? "*" : ofLiteral(node.value);
      default:
        return "*";
    }
  }

  /** Of a value that never changes: whole numbers are of the types for these. */
  ofConstant(value: Node | null | undefined): string {
    const node = value && plain(value);
    // The parser gives -5 as a minus around 5, so the sign has to be looked for apart from the
    // number. Thus 5 is "uint", -5 is "int", and 0.5 goes on to ofValue as "Number".
    const isNegative = node?.type === "UnaryExpression" && node.operator === "-";
    const { value: number } = (isNegative ? node.argument : node) ?? {};
    if (!Number.isInteger(number)) return this.ofValue(value);
    return isNegative ? "int" : "uint";
  }

  /** Of a row: a member's name, and what its values are converted with. */
  ofColumn(column: Node): string {
    return this.ofConversion(column.elements?.[1]);
  }

  /** What the constructor takes for a row: some make an object of a number. */
  ofArgument(column: Node): string {
    // With "const date = (v) => new Date(Number(v))" the member is a "Date", but the constructor
    // takes what goes into it: the callee "Number" is read as the conversion.
    const made = this._class.file.values.get(column.elements?.[1]?.name)?.body;
    if (made?.type !== "NewExpression") return this.ofColumn(column);
    return this.ofConversion(made.arguments[0]?.callee);
  }

  ofConversion(convert: Node | undefined): string {
    if (convert?.type === "ArrowFunctionExpression") {
      const { returnType, body } = convert;
      if (body.type === "NewExpression") return this.ofValue(body);
      // Without a written return type, a body like "convert(v, Sprite)" tells the type by its
      // second argument.
      return returnType ? this.ofType(returnType) : this.ofConversion(body.arguments?.[1]);
    }
    if (convert?.callee?.name === "initially") return this.ofConversion(convert.arguments[1]);
    // Here the call names the type itself, as the text of its first argument.
    if (convert?.type === "CallExpression" && isText(convert.arguments[0])) {
      return convert.arguments[0].value;
    }
    const name: string = convert?.name ?? "";
    // A constant of this file hides a common conversion of the same name. A row without a
    // conversion arrives with an empty name and ends as "*".
    const local = this._class.file.values.get(name);
    if (local) return this.ofConversion(local);
    return CONVERTED[name] ?? this._program.typeName(name, this._class);
  }

  private _ofReference({ typeName, typeArguments }: Node): string {
    const name: string = typeName.name ?? "";
    // The element type of the class goes before a type parameter T of the method.
    if (name === "T" && this._class.element) return this._class.element;
    if (name === "Readonly" || name === "Partial") return this.ofType(typeArguments.params[0]);
    // Before the classes, so that a parameter is not taken for a class that has its name.
    if (this._generics.has(name)) {
      const constraint = this._generics.get(name);
      return constraint ? this.ofType(constraint) : "*";
    }
    const known = this._program.typeName(name, this._class);
    if (known !== "*") return known;
    // The file's own shape goes first, since the program keeps only one shape for each name.
    const shape = this._class.file.shapes.get(name) ?? this._program.shapes.get(name);
    return shape ? this._ofShape(shape) : known;
  }

  private _ofShape({ type, typeAnnotation, body }: Node): string {
    if (type === "TSTypeAliasDeclaration") return this.ofType(typeAnnotation);
    const parts: Node[] = body.body;
    // An interface that can be called is a function to programs, whatever else it declares.
    return parts.some((part) => part.type === "TSCallSignatureDeclaration") ? "Function" : "Object";
  }

  private _ofUnion({ types }: Node): string {
    const names = new Set(
      (types as Node[])
        .filter(({ type }) => type !== "TSNullKeyword" && type !== "TSUndefinedKeyword")
        .map((type) => this.ofType(type)),
    );
    // "string | null" is "String", and so is '"a" | "b"', as both parts give the same name.
    // "string | number" leaves two names, and null alone leaves none: both are "*".
    return names.size === 1 ? [...names][0] : "*";
  }
}

function ofLiteral(value: unknown): string {
  if (typeof value === "string") return "String";
  return typeof value === "boolean" ? "Boolean" : "Number";
}
