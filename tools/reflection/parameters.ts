import type { ParameterRecord } from "../../playerglobal/reflection/records";
import type { FoundClass } from "./findClasses.ts";
import type { Program } from "./Program.ts";
import type { Node } from "./syntax.ts";
import type { TypeReader } from "./TypeReader.ts";

/** More bases than any class has. */
const MANY = 32;

/** Of the nearest constructor: classes without one are made as their bases are. */
export function constructorParameters(
  found: FoundClass,
  program: Program,
  types: TypeReader,
): ParameterRecord[] | null {
  let at: FoundClass | undefined = found;
  for (let i = 0; at && i < MANY; i++) {
    if (!at.node && at.columns) return eventParameters(at, types);
    const made = at.node?.body.body.find((member: Node) => member.kind === "constructor");
    if (made) return parametersOf(made.value, found, types);
    at = program.baseOf(at);
  }
  return null;
}

/** An event takes its name, whether it bubbles and can be cancelled, and its values. */
function eventParameters(
  { file, columns, hasType }: FoundClass,
  types: TypeReader,
): ParameterRecord[] {
  const values = file
    .rowsOf(columns)
    .filter(({ elements }) => !["unset", "constant"].includes(elements[3]?.value))
    .map((column) => types.ofArgument(column));
  return [
    hasType ? { t: "String", o: 1 } : { t: "String" },
    ...["Boolean", "Boolean", ...values].map((t): ParameterRecord => ({ t, o: 1 })),
  ];
}

/** Null when there are none. */
export function parametersOf(
  { params }: Node,
  found: FoundClass,
  types: TypeReader,
): ParameterRecord[] | null {
  const list = (params as Node[])
    .filter(({ name }) => name !== "this")
    .map((param) => (param.type === "TSParameterProperty" ? (param.parameter as Node) : param))
    .flatMap((param): ParameterRecord | ParameterRecord[] => {
      if (param.type === "RestElement") return restOf(param, found, types);
      const isDefaulted = param.type === "AssignmentPattern";
      const { typeAnnotation } = isDefaulted ? param.left : param;
      const t = types.ofDeclaration(typeAnnotation, param.right);
      return isDefaulted || param.optional ? { t, o: 1 } : { t };
    });
  return list.length > 0 ? list : null;
}

/** Values of a table may be listed; what else a method takes without end is not. */
function restOf(
  { typeAnnotation }: Node,
  { file }: FoundClass,
  types: TypeReader,
): ParameterRecord[] {
  const [query]: Node[] = typeAnnotation?.typeAnnotation.typeArguments?.params ?? [];
  const table = file.values.get(query?.exprName?.name);
  return file.rowsOf(table).map((column) => ({ t: types.ofColumn(column), o: 1 }));
}
