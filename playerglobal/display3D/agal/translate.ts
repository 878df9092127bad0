/*
 * Turns decoded assembler programs into GLSL that the device can compile, together with the
 * sampler states their texture instructions ask for. readProgram decodes the bytes first, and a
 * Translator then makes one line of text from each command. Naming a register also notes its
 * declaration, so the lines have to be made before the declarations are put in front of them.
 * Constants become separate uniforms, unless an operand somewhere in the program is found by an
 * index; then they are elements of one array. Unknown opcodes, registers that cannot be declared
 * and sampler codes out of range end in an error instead of a text.
 */
import { MAX_PROGRAM_REGISTERS } from "../../gpu/constants";
import { WSamplerState } from "../../gpu/state/WSamplerState";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import type { ByteArray } from "../../language/ByteArray";
import { fragmentText, vertexText } from "../../render/programs/glsl";
import {
  type Command,
  invalid,
  RegisterType,
  readProgram,
  type Sampler,
  type ShaderProgram,
  type Source,
} from "./readProgram";

export interface Translation {
  /** The device finds registers by their names in it. */
  readonly text: string;
  /** By unit; empty where the program reads no texture. */
  readonly samplerStates: readonly (WSamplerState | undefined)[];
}

/** What an instruction computes from its operands, which have as many components as it writes. */
const COMPONENTWISE: Readonly<Record<number, (a: string, b: string, type: string) => string>> = {
  // The number of parameters matters: _value looks at it, and a function with exactly one leaves
  // the second operand alone.
  0: (a) => a,
  1: (a, b) => `${a} + ${b}`,
  2: (a, b) => `${a} - ${b}`,
  3: (a, b) => `${a} * ${b}`,
  4: (a, b) => `${a} / ${b}`,
  // The 1.0 is widened to the written type, as in vec2(1.0) / a.
  5: (a, _, type) => `${type}(1.0) / ${a}`,
  6: (a, b) => `min(${a}, ${b})`,
  7: (a, b) => `max(${a}, ${b})`,
  8: (a) => `fract(${a})`,
  9: (a) => `sqrt(${a})`,
  10: (a) => `inversesqrt(${a})`,
  11: (a, b) => `pow(${a}, ${b})`,
  12: (a) => `log2(${a})`,
  13: (a) => `exp2(${a})`,
  15: (a) => `sin(${a})`,
  16: (a) => `cos(${a})`,
  20: (a) => `abs(${a})`,
  21: (a) => `-${a}`,
  22: (a) => `clamp(${a}, 0.0, 1.0)`,
  26: (a) => `dFdx(${a})`,
  27: (a) => `dFdy(${a})`,
  41: (a, b, type) => compare(a, b, type, ">=", "greaterThanEqual"),
  42: (a, b, type) => compare(a, b, type, "<", "lessThan"),
  43: (a) => `sign(${a})`,
  44: (a, b, type) => compare(a, b, type, "==", "equal"),
  45: (a, b, type) => compare(a, b, type, "!=", "notEqual"),
};

/**
 * GLSL compares single numbers with operators but vectors only with functions such as lessThan.
 * Either way the truth values are converted into 0.0 and 1.0, as the bytecode expects numbers.
 */
const compare = (a: string, b: string, type: string, sign: string, vector: string): string =>
  type === "float" ? `float(${a} ${sign} ${b})` : `${type}(${vector}(${a}, ${b}))`;

const NORMALIZE = 0x0e;
const CROSS = 0x11;
const DOT = new Map([
  [0x12, 3],
  [0x13, 4],
]);
/** Rows and columns of the matrix in the second operand and the registers behind it. */
const MATRIX = new Map([
  [0x17, [3, 3]],
  [0x18, [4, 4]],
  [0x19, [3, 4]],
]);
/**
 * The operator that stands between the first selected components of the two operands. The line it
 * makes opens a block, which END_IF closes.
 */
const BRANCH = new Map([
  [0x1c, "=="],
  [0x1d, "!="],
  [0x1e, ">"],
  [0x1f, "<"],
]);
const ELSE = 0x20;
const END_IF = 0x21;
const KILL = 0x27;

/**
 * Masks have one bit for each component, the lowest for x: 15 is xyzw and 7 is xyz.
 */
const FULL = 15;
const FIRST_THREE = 7;
/**
 * Indexed by the number of written components: a mask of 6 writes two, so its values are a vec2.
 */
const TYPES = ["", "float", "vec2", "vec3", "vec4"];
/** By the version of the device: what fragment texts need beyond those of the renderer. */
const FRAGMENT_HEADS = [
  "",
  "#extension GL_OES_standard_derivatives : enable\n",
  "#define textureCube texture\n",
];
/**
 * Register types whose registers are declared outside main. Temporaries and outputs are handled
 * before this table is asked; any other type without an entry is refused by _name.
 */
const QUALIFIERS: Readonly<Record<number, string>> = {
  [RegisterType.ATTRIBUTE]: "attribute",
  [RegisterType.CONSTANT]: "uniform",
  [RegisterType.VARYING]: "varying",
};

/** Makes a shader text of assembler bytecode, for a device of that version. */
export function translate(bytes: ByteArray, version: number): Translation {
  // The translator collects declarations while it works, so each program gets its own.
  return new Translator(readProgram(bytes), version).translate();
}

class Translator {
  /** Declarations by name, so that each stands there once. */
  private readonly _globals = new Map<string, string>();
  /**
   * Declared inside main and set to zero, so that a component that is read before it is written
   * has a value.
   */
  private readonly _temporaries = new Set<string>();
  private readonly _samplerStates: (WSamplerState | undefined)[] = [];
  /** Constants that are found by an index are one array; then all of them are its elements. */
  private readonly _hasConstantArray: boolean;

  constructor(
    private readonly _program: ShaderProgram,
    private readonly _version: number,
  ) {
    // This must be settled before the first line is made. A plain vc3 that comes before the first
    // indexed operand must already be written as vc0[3], or it would be a uniform of its own.
    this._hasConstantArray = _program.commands.some(({ first, second }) =>
      [first, second].some(({ index }) => index !== null),
    );
  }

  translate(): Translation {
    const { isVertex, commands } = this._program;
    // Runs first, as it fills the globals, temporaries and sampler states used below.
    const lines = commands.map((command) => this._line(command));
    if (isVertex) {
      this._globals.set("vcPositionScale", "uniform vec4 vcPositionScale;");
      // Comes after the instructions, so that it scales the position they finally wrote.
      lines.push("gl_Position *= vcPositionScale;");
    }
    const temporaries = [...this._temporaries].map((name) => `vec4 ${name} = vec4(0.0);`);
    const body = [...temporaries, ...lines].map((line) => `  ${line}\n`).join("");
    const globals = [...this._globals.values()].map((line) => `${line}\n`).join("");
    const main = `${globals}void main() {\n${body}}\n`;
    // The head goes before the declarations, because GLSL wants #extension lines ahead of ordinary
    // code. WebGL 1 has dFdx and dFdy only through that extension.
    const text = isVertex
      ? vertexText(this._version, main)
      : fragmentText(this._version, FRAGMENT_HEADS[this._version] + main);
    return { text, samplerStates: this._samplerStates };
  }

  /**
   * Branches, their ends and the kill instruction write no register, so they return before the
   * target is looked at. Any other command becomes an assignment. With mask 6, opcode 1 gives a
   * line such as "vt1.yz = vt0.yz + vc3.xx;".
   */
  private _line(command: Command): string {
    const { opcode, target, first, second } = command;
    const comparison = BRANCH.get(opcode);
    if (comparison) {
      return `if (${this._read(first, 1)} ${comparison} ${this._read(second, 1)}) {`;
    }
    if (opcode === ELSE) return "} else {";
    if (opcode === END_IF) return "}";
    // Only the first component the swizzle selects is tested; zero does not discard the pixel.
    if (opcode === KILL) return `if (${this._read(first, 1)} < 0.0) discard;`;
    const { mask } = target;
    const name = this._name(target.type, target.number);
    const written = mask === FULL ? name : `${name}.${lettersOf(mask)}`;
    return `${written} = ${this._value(command, mask, TYPES[lettersOf(mask).length])};`;
  }

  /**
   * Finds the right side of an assignment, which must have exactly as many components as the mask
   * has bits. Componentwise instructions read just those components; the others compute a number
   * or a whole vector and fit it to the mask. An opcode that none of the tables knows is refused
   * at the end.
   */
  private _value({ opcode, first, second, sampler }: Command, mask: number, type: string): string {
    const compute = COMPONENTWISE[opcode];
    // What an instruction does not read must not be declared.
    if (compute?.length === 1) return compute(this._read(first, mask), "", type);
    if (compute) return compute(this._read(first, mask), this._read(second, mask), type);
    // For results that are vec4 whatever the mask is: mask 3 turns the vector v into v.xy.
    const select = (vector: string): string =>
      mask === FULL ? vector : `${vector}.${lettersOf(mask)}`;
    if (sampler) return select(this._sample(first, sampler));
    const length = DOT.get(opcode);
    if (length) {
      // A product needs its three or four components even if only one is written: for length 3
      // this is (1 << 3) - 1 = 7. The single result is then spread over the written type.
      const all = (1 << length) - 1;
      return `${type}(dot(${this._read(first, all)}, ${this._read(second, all)}))`;
    }
    const three = (source: Source): string => this._read(source, FIRST_THREE);
    // The 0.0 fills w, so that any mask can be selected from the result.
    if (opcode === NORMALIZE) return select(`vec4(normalize(${three(first)}), 0.0)`);
    if (opcode === CROSS) return select(`vec4(cross(${three(first)}, ${three(second)}), 0.0)`);
    const matrix = MATRIX.get(opcode);
    if (!matrix) {
      throw new IllegalOperationError(`There is no shader instruction 0x${opcode.toString(16)}.`);
    }
    const [rows, columns] = matrix;
    const all = (1 << columns) - 1;
    // Each row is the register after the former one: with the second operand vc0, a matrix of four
    // rows reads vc0 to vc3.
    const products = Array.from(
      { length: rows },
      (_, row) => `dot(${this._read(first, all)}, ${this._read(second, all, row)})`,
    );
    // Three rows leave the added 0.0 as the fourth component; with four rows there are five
    // entries, and slice drops it.
    return select(`vec4(${[...products, "0.0"].slice(0, 4).join(", ")})`);
  }

  private _sample(place: Source, sampler: Sampler): string {
    const name = `sampler${sampler.number}`;
    this._globals.set(name, `uniform ${sampler.isCube ? "samplerCube" : "sampler2D"} ${name};`);
    // If several instructions read the same sampler, the state of the last one stays.
    this._samplerStates[sampler.number] = stateOf(sampler);
    const at = this._read(place, sampler.isCube ? FIRST_THREE : 3);
    // toFixed also gives whole numbers a decimal point, which GLSL needs for a float: -1 becomes
    // -1.000.
    const bias = sampler.bias === 0 ? "" : `, ${sampler.bias.toFixed(3)}`;
    return `${sampler.isCube ? "textureCube" : "texture2D"}(${name}, ${at}${bias})`;
  }

  /** The components of a source that stand where the mask has its bits. */
  private _read(source: Source, mask: number, row = 0): string {
    // The mask chooses places, and the swizzle tells which component stands at each. The row moves
    // on to later registers for matrices.
    const { index, swizzle } = source;
    let name: string;
    if (index) {
      // The file that is indexed is declared as a whole; the index itself is a plain register.
      this._name(source.type, 0);
      // For an indexed source the number belongs to the register that holds the index, not to a
      // constant.
      const at = `${this._name(index.type, source.number)}.${"xyzw"[index.component]}`;
      // Registers hold floats, so the index is converted. Offset 2 in row 2 of a matrix gives
      // "vc0[int(va1.x) + 4]".
      name = `${this._prefix(source.type)}0[int(${at}) + ${index.offset + row}]`;
    } else name = this._name(source.type, source.number + row);
    // With the swizzle 0b11_00_01_10, mask 15 gives "zyxw", and mask 6 takes only places 1 and 2:
    // "yx".
    const letters = [0, 1, 2, 3]
      .filter((place) => mask & (1 << place))
      .map((place) => "xyzw"[(swizzle >> (2 * place)) & 3])
      .join("");
    return letters === "xyzw" ? name : `${name}.${letters}`;
  }

  /** Declares the register too. */
  private _name(type: number, number: number): string {
    const { isVertex } = this._program;
    // These variables are built into GLSL and must not be declared.
    if (type === RegisterType.OUTPUT) return isVertex ? "gl_Position" : "gl_FragColor";
    const name = `${this._prefix(type)}${number}`;
    if (type === RegisterType.TEMPORARY) this._temporaries.add(name);
    else if (type === RegisterType.CONSTANT && this._hasConstantArray) {
      const file = `${this._prefix(type)}0`;
      // One register is left to the position scale.
      this._globals.set(file, `uniform vec4 ${file}[${MAX_PROGRAM_REGISTERS - 1}];`);
      // The caller gets an element such as vc0[3], while the declaration noted is that of the
      // whole array.
      return `${file}[${number}]`;
    } else if (QUALIFIERS[type]) this._globals.set(name, `${QUALIFIERS[type]} vec4 ${name};`);
    else throw invalid();
    return name;
  }

  /**
   * Varyings have the same prefix in both stages, because GLSL joins them by name. Constants and
   * temporaries are told apart: vc and vt for vertex programs, fc and ft for fragment programs.
   */
  private _prefix(type: number): string {
    const stage = this._program.isVertex ? "v" : "f";
    if (type === RegisterType.ATTRIBUTE) return "va";
    if (type === RegisterType.VARYING) return "v";
    return `${stage}${type === RegisterType.CONSTANT ? "c" : "t"}`;
  }
}

/**
 * The letters come in the order x, y, z, w: mask 10 gives "yw".
 */
const lettersOf = (mask: number): string =>
  [..."xyzw"].filter((_, place) => mask & (1 << place)).join("");

/** The codes of the bytecode are those of the device. */
function stateOf({ filter, mipmap, wrap, ignoresState }: Sampler): WSamplerState {
  // Accepted are filters 0 and 1, mip filters 0 to 2 and wrap modes 0 and 1. Checking here keeps
  // other codes from reaching the device.
  if (filter > 1 || mipmap > 2 || wrap > 1) throw new IllegalOperationError();
  return new WSamplerState(filter, mipmap, wrap, ignoresState);
}
