import { Action } from "./Action";
import { registerAction } from "./SWFActionFactory";

/** The actions that are nothing but a code: player version, first code, and names in code order. */
const runs: readonly (readonly [version: number, first: number, names: string])[] = [
  [3, 0x04, "NextFrame PreviousFrame Play Stop ToggleQuality StopSounds"],
  [4, 0x0a, "Add Subtract Multiply Divide Equals Less And Or Not"],
  [4, 0x13, "StringEquals StringLength StringExtract"],
  [4, 0x17, "Pop ToInteger"],
  [4, 0x1c, "GetVariable SetVariable"],
  [4, 0x20, "SetTarget2 StringAdd GetProperty SetProperty CloneSprite RemoveSprite"],
  [4, 0x26, "Trace StartDrag EndDrag StringLess"],
  [7, 0x2a, "Throw CastOp ImplementsOp"],
  [4, 0x30, "RandomNumber MBStringLength CharToAscii AsciiToChar"],
  [4, 0x34, "GetTime MBStringExtract MBCharToAscii MBAsciiToChar"],
  [5, 0x3a, "Delete Delete2 DefineLocal CallFunction Return Modulo NewObject DefineLocal2"],
  [5, 0x42, "InitArray InitObject TypeOf TargetPath Enumerate Add2 Less2 Equals2"],
  [5, 0x4a, "ToNumber ToString PushDuplicate StackSwap GetMember SetMember"],
  [5, 0x50, "Increment Decrement CallMethod NewMethod"],
  [6, 0x54, "InstanceOf Enumerate2"],
  [5, 0x60, "BitAnd BitOr BitXor BitLShift BitRShift BitURShift"],
  [6, 0x66, "StrictEquals Greater StringGreater"],
  [7, 0x69, "Extends"],
  [4, 0x9e, "Call"],
];

for (const [version, first, names] of runs) {
  for (const [i, name] of names.split(" ").entries()) {
    const mnemonic = name.replace(/^MB|^./, (start) => start.toLowerCase());
    const cls = class extends Action {
      override toString(): string {
        return `[Action${name}]`;
      }
      override toBytecode(indent: number): string {
        return this.toBytecodeLabel(indent) + mnemonic;
      }
    };
    registerAction(cls, first + i, version, name);
  }
}
