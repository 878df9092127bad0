import type { FoundClass } from "./findClasses.ts";
import type { Node } from "./syntax.ts";

/** Classes that the language brings along. */
export const BUILT_IN = new Set(
  "Object Array Boolean Date Function Number String int uint".split(" "),
);
const ALIASES: Readonly<Record<string, string>> = {
  Record: "Object",
  ReadonlyArray: "Array",
  Class: "Class",
  ClassObject: "Class",
  Listener: "Function",
  RegExp: "RegExp",
};

/** Finds the classes of all files by the names that the sources call them. */
export class Program {
  private readonly _byPlace = new Map<string, FoundClass>();
  private readonly _byName = new Map<string, FoundClass>();

  constructor(
    readonly classes: readonly FoundClass[],
    /** Interfaces and names of types, which are no classes. */
    readonly shapes: ReadonlyMap<string, Node>,
  ) {
    for (const each of classes) {
      const name = each.node?.id?.name ?? each.name.slice(each.name.lastIndexOf(":") + 1);
      this._byPlace.set(`${each.file.path} ${name}`, each);
      this._byName.set(name, each);
    }
  }

  /** A class of the same file comes before one of the same name elsewhere. */
  find(name: string, { file }: FoundClass): FoundClass | undefined {
    return this._byPlace.get(`${file.path} ${name}`) ?? this._byName.get(name);
  }

  /** What programs call the class; "*" when there is none. */
  typeName(name: string, user: FoundClass): string {
    if (BUILT_IN.has(name)) return name;
    if (name.startsWith("Vector$")) return `__AS3__.vec::${name}`;
    return this.find(name, user)?.name ?? ALIASES[name] ?? "*";
  }

  /** Members that an interface of the same name declares, where helpers or others provide them. */
  signaturesOf({ name, kind, node, file }: FoundClass): readonly Node[] {
    const shape = file.shapes.get(node?.id?.name ?? name.slice(name.lastIndexOf(":") + 1));
    if (shape?.type !== "TSInterfaceDeclaration") return [];
    return kind === "interface" ? shape.body.body : this._allSignatures(shape);
  }

  private _allSignatures(shape: Node): Node[] {
    const bases = (shape.extends as Node[]).map(({ expression }) =>
      this.shapes.get(expression.name),
    );
    const inherited = bases.flatMap((base) => (base?.body ? this._allSignatures(base) : []));
    return [...shape.body.body, ...inherited];
  }

  baseOf(of: FoundClass): FoundClass | undefined {
    if (of.base) return this.find(of.base, of);
    const base: Node | undefined = of.node?.superClass;
    if (base?.type === "Identifier") return this.find(base.name, of);
    // Made by a helper: of a table of values, or of another class.
    if (of.columns) return this._byName.get("Event");
    return base && this.find(base.arguments?.[0]?.name ?? "", of);
  }
}
