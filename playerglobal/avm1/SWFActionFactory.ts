/*
 * Maps action codes to the classes entered for them and builds an action, not yet parsed, for a
 * code. Entering has to come first: until then a code yields an `ActionUnknown`, which keeps its
 * body as raw bytes.
 */
import { AS3Object } from "../kernel/AS3Object";
import type { uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import type { InterfaceMark } from "../kernel/types";
import { ACTIONS, type Action, ActionUnknown, type IAction } from "./Action";

type ActionClass = new (code: uint, length: uint, position: uint) => Action;

const classes = new Map<uint, ActionClass>();

/** Enters the class of an action; `version` is that of the player that brought it. */
export function registerAction(
  cls: ActionClass,
  code: uint,
  version: uint,
  name: string,
  ...marks: InterfaceMark[]
): void {
  // Cannot be rewritten: entering the same class again under another code throws a TypeError here.
  Object.defineProperty(cls, "CODE", { value: code, enumerable: true });
  register(cls, `${ACTIONS}.swf${version}::Action${name}`, { plain: true, implements: marks });
  // A later class for the same code replaces the earlier one.
  classes.set(code, cls);
}

export class SWFActionFactory extends AS3Object {
  static {
    register(SWFActionFactory, "zovir.__native.format.swf.factories::SWFActionFactory");
  }

  static create(code: uint, length: uint, position: uint): IAction {
    return new (classes.get(code) ?? ActionUnknown)(code, length, position);
  }
}
