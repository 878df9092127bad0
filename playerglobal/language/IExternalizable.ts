/*
 * Lets an object read and write its own content through data streams, as a type and a run-time
 * value.
 */
import { declareInterface } from "../kernel/register";
import type { IDataInput } from "./IDataInput";
import type { IDataOutput } from "./IDataOutput";

export interface IExternalizable {
  readExternal(input: IDataInput): void;
  writeExternal(output: IDataOutput): void;
}
export const IExternalizable = declareInterface<IExternalizable>("zovir.utils::IExternalizable");
