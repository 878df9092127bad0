/*
 * Gives programs the two interfaces for writing dynamic properties, and an output class whose only
 * method drops what it is handed.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { declareInterface, register } from "../../kernel/register";

/* Programs may name them, but objects are always written with all that they hold. */

export interface IDynamicPropertyOutput {
  writeDynamicProperty(name: string, value: unknown): void;
}
/**
 * A TypeScript interface is gone at run time, so a value of the same name stands beside it; the
 * registration of DynamicPropertyOutput lists that value under implements.
 */
export const IDynamicPropertyOutput = declareInterface<IDynamicPropertyOutput>(
  "zovir.net::IDynamicPropertyOutput",
);

export interface IDynamicPropertyWriter {
  writeDynamicProperties(object: object, output: IDynamicPropertyOutput): void;
}
export const IDynamicPropertyWriter = declareInterface<IDynamicPropertyWriter>(
  "zovir.net::IDynamicPropertyWriter",
);

export class DynamicPropertyOutput extends AS3Object implements IDynamicPropertyOutput {
  static {
    register(DynamicPropertyOutput, "zovir.net::DynamicPropertyOutput", {
      implements: [IDynamicPropertyOutput],
    });
  }

  writeDynamicProperty(_name: string, _value: unknown): void {}
}
