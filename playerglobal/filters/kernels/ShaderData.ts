import { AS3Object } from "../../kernel/AS3Object";
import { trace } from "../../kernel/log";
import { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import { blendText, filterText } from "./kernelTexts";
import { ShaderInput } from "./ShaderInput";
import { type ParameterRange, ShaderParameter } from "./ShaderParameter";

const CHANNELS = 4;
/** Registers before those of the parameters hold the sizes of the images. */
const PARAMETERS = 3;

const RANGE: Readonly<Record<string, keyof ParameterRange>> = {
  minValue: "minValue",
  maxValue: "maxValue",
  defaultValue: "defValue",
};

/**
 * A kernel read from its text. Its name, what it says about itself, its parameters and its images
 * are members of this object, by their names in the text.
 */
export class ShaderData extends AS3Object {
  [name: string]: unknown;
  /** Off when there is nothing that could be run. */
  __ready = false;
  readonly _params: ShaderParameter[] = [];
  readonly _inputs: ShaderInput[] = [];
  private readonly _given = new Set<string>();
  /** The whole kernel. */
  __text = "";
  private _output = "";
  private _code = "";

  static {
    register(this, "zovir.display::ShaderData", { dynamic: true });
  }

  constructor(bytes: ByteArray | null) {
    super();
    const fault = this._read(bytes);
    if (fault === null) this.__ready = true;
    else trace(fault);
  }

  /** Answers what is wrong. */
  private _read(bytes: ByteArray | null): string | null {
    if (!bytes?.length) return "shader data is empty";
    bytes.position = 0;
    if (bytes.length > 1 && bytes.readUnsignedShort() === 0xa501) {
      return "shader data in '.pbj' format, '.pbk' is expected!";
    }
    bytes.position = 0;
    const text = bytes.readUTFBytes(bytes.length);
    this.__text = text;
    const start = this._readHeader(text);
    if (start === 0) return "shader has incorrect metadata";
    return this._readDeclarations(text, start) ? null : "shader has incorrect format";
  }

  /** Answers the position after it, or 0. */
  private _readHeader(text: string): number {
    const open = text.indexOf("<");
    const close = text.indexOf(">", open);
    const [version] = entriesOf(text, open, close);
    if (version?.map((part) => part.trim()).join(":") !== "languageVersion:1.0") return 0;
    const details = text.indexOf("<", close);
    const end = text.indexOf(">", details);
    if (details < 0 || end < 0) return 0;
    const [word, name] = text
      .slice(close + 1, details - 1)
      .trim()
      .split(" ");
    if (word !== "kernel") return 0;
    this._give("name", name ?? null);
    for (const entry of entriesOf(text, details, end)) {
      if (entry.length !== 2) return 0;
      const [key, value] = entry.map((part) => part.replace(/^\s*"?|"?\s*$/g, ""));
      this._give(key, value);
    }
    return end + 1;
  }

  /** Those up to the first output; what follows is code. */
  private _readDeclarations(text: string, from: number): boolean {
    let start = text.indexOf("{", from) + 1;
    const output = text.indexOf("output", start);
    const last = text.indexOf(";", output);
    if (start === 0 || output < 0 || last < 0) return false;
    for (let end = text.indexOf(";", start); end >= 0 && end <= last; ) {
      const open = text.indexOf("<", start);
      const range: ParameterRange = {};
      let words = text.slice(start, end);
      if (open >= 0 && open < end) {
        words = text.slice(start, open - 1);
        end = text.indexOf(";", text.indexOf(">", open));
        if (end < open || !readRange(range, entriesOf(text, open, end))) return false;
      }
      if (!this._declare(words.trim().split(" "), range)) return false;
      start = end + 1;
      end = text.indexOf(";", start);
    }
    this._code = text.slice(last + 1, text.lastIndexOf("}") - 1);
    return true;
  }

  private _declare(words: readonly string[], range: ParameterRange): boolean {
    const [kind, type, name] = words;
    if (kind === "parameter") {
      const parameter = new ShaderParameter(name, type, range, this._params.length);
      this._params.push(parameter);
      this._give(name, parameter);
    } else if (kind === "input") {
      const input = new ShaderInput(name, CHANNELS, this._inputs.length);
      this._inputs.push(input);
      this._give(name, input);
    } else if (kind === "output") this._output = name;
    return words.length === 3;
  }

  /** Names come from outside: they must not take the place of the object's own members. */
  private _give(name: string, value: unknown): void {
    if (name in this && !this._given.has(name)) return;
    this._given.add(name);
    this[name] = value;
  }

  /** The program for filters; gives parameters and images their registers. */
  __fragmentShaderGLSL(): string {
    let declarations = "";
    let names = "";
    for (const parameter of this._params) {
      const { __name, type, index } = parameter;
      const at = PARAMETERS + index;
      parameter.__registerIndex = at;
      declarations += `uniform vec4 fc${at};\n`;
      names += `#define ${__name} ${componentsOf(`fc${at}`, type)}\n`;
    }
    for (const input of this._inputs) {
      input.__registerIndex = input.index;
      declarations += `uniform sampler2D fs${input.index};\n`;
      names += `#define ${input.__name} fs${input.index}\n`;
    }
    return filterText(declarations, `${names}#define ${this._output} gl_FragColor\n${this._code}`);
  }

  /** The program for blending: it calls the two images `src` and `dst`, whatever was declared. */
  __fragmentBlendShaderGLSL(): string {
    const code = this._code.replace("evaluatePixel()", "evaluatePixel(vec2 fc1, vec2 fc0)");
    return blendText(
      "uniform sampler2D fs0;\nuniform sampler2D fs1;\n",
      `#define src fs0\n#define dst fs1\n#define ${this._output} gl_FragColor\n${code}`,
    );
  }
}

/** What stands before each semicolon of a block, divided at its colons. */
function entriesOf(text: string, open: number, close: number): string[][] {
  const entries = text.slice(open + 1, Math.max(close, 0)).split(";");
  return entries.slice(0, -1).map((entry) => entry.split(":"));
}

function readRange(range: ParameterRange, entries: readonly string[][]): boolean {
  for (const entry of entries) {
    if (entry.length !== 2) return false;
    const [key, value] = entry.map((part) => part.trim());
    if (!Object.hasOwn(RANGE, key)) continue;
    const whole = value.slice(value.indexOf("(") + 1, value.indexOf(")"));
    range[RANGE[key]] = [value.includes("int") ? int(whole) : Number(value)];
  }
  return true;
}

/** A register has four numbers, whatever the parameter's type. */
function componentsOf(register: string, type: string): string {
  const size = /^(?:float|int|bool)([234]?)$/.exec(type);
  return size ? `${type}(${register}.${"xyzw".slice(0, Number(size[1]) || 1)})` : register;
}
