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
export function getSize(value: unknown, seen = new Set<unknown>()): number {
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
    if (Object.hasOwn(members, key)) size += getSize(members[key], seen);
  }
  return size;
}

const nothing = (): void => {};
const none = (): null => null;
/** They look at the name, and then at nothing. */
const ofMember =
  <T>(result: T) =>
  (_object: unknown, name: QName | null): T => {
    strict(name, QName);
    return result;
  };

registerFunctions("zovir.sampler", {
  clearSamples: nothing,
  startSampling: nothing,
  stopSampling: nothing,
  pauseSampling: nothing,
  sampleInternalAllocs: nothing,
  getSamples: none,
  getSampleCount: () => 0,
  getLexicalScopes: none,
  getSavedThis: none,
  getMasterString: none,
  getMemberNames: none,
  getInvocationCount: ofMember(0),
  getGetterInvocationCount: ofMember(0),
  getSetterInvocationCount: ofMember(0),
  isGetterSetter: ofMember(false),
  getSize: (value: unknown) => getSize(value),
  setSamplerCallback: () => fail("setSamplerCallback"),
});

registerFunctions("zovir.profiler", { profile: nothing, showRedrawRegions: nothing });
