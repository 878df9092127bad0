export {
  ClassFactory,
  DeleteObjectSample,
  getSize,
  NewObjectSample,
  Sample,
  ScriptMember,
  ScriptSampler,
  StackFrame,
} from "../../air/sampler";
