/*
 * Defines and registers a class for each action that consists of its code alone, from lists of
 * names and their first codes. Each class adds only the two printed forms, so reading, writing and
 * copying stay with Action. Importing the module is enough, as the calls run at load.
 */
import { Action } from "./Action";
import { registerAction } from "./SWFActionFactory";

/** Actions that are nothing but a code, from the first one on, and the player that brought them. */
function plainActions(first: number, version: number, names: string): void {
  for (const [i, name] of names.split(" ").entries()) {
    // MB is lowered as one, so MBStringLength gives mbStringLength, while NextFrame gives
    // nextFrame.
    const mnemonic = name.replace(/^MB|^./, (start) => start.toLowerCase());
    const cls = class extends Action {
      override toString(): string {
        return `[Action${name}]`;
      }
      override toBytecode(indent: number): string {
        return this.toBytecodeLabel(indent) + mnemonic;
      }
    };
    // The code comes from the place in the list: Equals is fifth from 0x0a, so it gets 0x0a + 4 =
    // 0x0e. Inserting a name shifts those after it, and a gap in the codes needs a new call.
    registerAction(cls, first + i, version, name);
  }
}

plainActions(0x04, 3, "NextFrame PreviousFrame Play Stop ToggleQuality StopSounds");
plainActions(0x0a, 4, "Add Subtract Multiply Divide Equals Less And Or Not");
plainActions(0x13, 4, "StringEquals StringLength StringExtract");
plainActions(0x17, 4, "Pop ToInteger");
plainActions(0x1c, 4, "GetVariable SetVariable");
plainActions(0x20, 4, "SetTarget2 StringAdd GetProperty SetProperty CloneSprite RemoveSprite");
plainActions(0x26, 4, "Trace StartDrag EndDrag StringLess");
plainActions(0x2a, 7, "Throw CastOp ImplementsOp");
plainActions(0x30, 4, "RandomNumber MBStringLength CharToAscii AsciiToChar");
plainActions(0x34, 4, "GetTime MBStringExtract MBCharToAscii MBAsciiToChar");
plainActions(
  0x3a,
  5,
  "Delete Delete2 DefineLocal CallFunction Return Modulo NewObject DefineLocal2",
);
plainActions(0x42, 5, "InitArray InitObject TypeOf TargetPath Enumerate Add2 Less2 Equals2");
plainActions(0x4a, 5, "ToNumber ToString PushDuplicate StackSwap GetMember SetMember");
plainActions(0x50, 5, "Increment Decrement CallMethod NewMethod");
plainActions(0x54, 6, "InstanceOf Enumerate2");
plainActions(0x60, 5, "BitAnd BitOr BitXor BitLShift BitRShift BitURShift");
plainActions(0x66, 6, "StrictEquals Greater StringGreater");
plainActions(0x69, 7, "Extends");
plainActions(0x9e, 4, "Call");
