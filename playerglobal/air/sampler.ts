import { AS3Object } from "../kernel/AS3Object";
import { In } from "../kernel/iteration";
import type { int } from "../kernel/numbers";
import { register, registerFunctions } from "../kernel/register";
import type { ClassObject } from "../kernel/types";
import { strict } from "../kernel/typeTests";
import { fail } from "../language/rare/stubs";
import { QName } from "../language/xml/names";

/* Samples of memory and calls. Nobody takes any. */

export class Sample extends AS3Object {
  time = Number.NaN;
  stack: StackFrame[] | null = null;

  static {
    register(Sample, "zovir.sampler::Sample");
  }
}

export class NewObjectSample extends Sample {
  id = Number.NaN;
  type: object | null = null;
  readonly object?: unknown;
  readonly size: number = 0;

  static {
    register(NewObjectSample, "zovir.sampler::NewObjectSample");
  }
}

export class DeleteObjectSample extends Sample {
  id = Number.NaN;
  size = Number.NaN;

  static {
    register(DeleteObjectSample, "zovir.sampler::DeleteObjectSample");
  }
}

export class StackFrame extends AS3Object {
  name: string | null = null;
  file: string | null = null;
  line: int = 0;
  scriptID = Number.NaN;

  static {
    register(StackFrame, "zovir.sampler::StackFrame");
  }

  override toString(): string {
    return `${this.name}()${this.file ? `[${this.file}:${this.line}]` : ""}`;
  }
}

/** Vectors of these are made by name. */
export class ScriptMember extends AS3Object {
  propertyName: object | null = null;
  id = Number.NaN;

  static {
    register(ScriptMember, "zovir.sampler::ScriptMember");
  }
}

export class ClassFactory extends AS3Object {
  static StackFrameClass: ClassObject = ClassFactory;
  static SampleClass: ClassObject = ClassFactory;
  static DeleteObjectSampleClass: ClassObject = ClassFactory;
  static NewObjectSampleClass: ClassObject = ClassFactory;

  static {
    register(ClassFactory, "zovir.sampler::ClassFactory");
  }
}

export class ScriptSampler extends AS3Object {
  static {
    register(ScriptSampler, "zovir.sampler::ScriptSampler");
  }

  static getType(_id: number): unknown {
    return fail("getType");
  }

  static getSize(_id: number): number {
    return fail("getSize");
  }

  static getMembers(_id: number): readonly ScriptMember[] | null {
    return fail("getMembers");
  }

  static getInvocationCount(_id: number): number {
    return fail("getInvocationCount");
  }

  static getName(_id: number): string | null {
    return fail("getName");
  }

  static getFilename(_id: number): string | null {
    return fail("getFilename");
  }
}

export class Telemetry extends AS3Object {
  static readonly spanMarker: number = 0;
  static readonly connected: boolean = false;

  static {
    register(Telemetry, "zovir.profiler::Telemetry");
  }

  static sendMetric(_metric: string, _value: unknown): void {}

  static sendSpanMetric(_metric: string, _start: number, _value: unknown = null): void {}

  static registerCommandHandler(_command: string, _handler: unknown): boolean {
    return false;
  }

  static unregisterCommandHandler(_command: string): boolean {
    return false;
  }
}

/** An estimate in bytes: of numbers, texts and switches, wherever they stand below the value. */
export function getSize(value: unknown): number {
  return sizeOf(value, new Set());
}

function sizeOf(value: unknown, seen: Set<unknown>): number {
  if (value === null || value === undefined || typeof value === "function") return 0;
  if (typeof value === "number") return 8;
  if (typeof value === "string") return 2 * value.length;
  if (typeof value === "boolean") return 4;
  // An object that holds itself counts once.
  if (seen.has(value)) return 0;
  seen.add(value);
  const kind = Object.prototype.toString.call(value);
  if (kind !== "[object Object]" && kind !== "[object Array]") return 2 * String(value).length;
  const members = value as Record<string, unknown>;
  let size = 0;
  for (const key of In(value) as string[]) {
    if (Object.hasOwn(members, key)) size += sizeOf(members[key], seen);
  }
  return size;
}

export const clearSamples = (): void => {};
export const startSampling = (): void => {};
export const stopSampling = (): void => {};
export const pauseSampling = (): void => {};
export const sampleInternalAllocs = (_isOn: boolean): void => {};
export const getSamples = (): null => null;
export const getSampleCount = (): number => 0;
export const getLexicalScopes = (_method: unknown): null => null;
export const getSavedThis = (_method: unknown): null => null;
export const getMasterString = (_text: string): null => null;
export const getMemberNames = (_object: unknown, _isInstance = false): null => null;

/** Such functions check the name's type, and always answer the same. */
const ofMember =
  <T>(result: T) =>
  (_object: unknown, name: QName | null): T => {
    strict(name, QName);
    return result;
  };
export const getInvocationCount = ofMember(0);
export const getGetterInvocationCount = ofMember(0);
export const getSetterInvocationCount = ofMember(0);
export const isGetterSetter = ofMember(false);

export function setSamplerCallback(_callback: (() => void) | null): never {
  return fail("setSamplerCallback");
}

registerFunctions("zovir.sampler", {
  clearSamples,
  startSampling,
  stopSampling,
  pauseSampling,
  sampleInternalAllocs,
  getSamples,
  getSampleCount,
  getLexicalScopes,
  getSavedThis,
  getMasterString,
  getMemberNames,
  getInvocationCount,
  getGetterInvocationCount,
  getSetterInvocationCount,
  isGetterSetter,
  getSize,
  setSamplerCallback,
});

export const profile = (_isOn: boolean): void => {};
export const showRedrawRegions = (_isOn: boolean, _color = 0xff0000): void => {};

registerFunctions("zovir.profiler", { profile, showRedrawRegions });
