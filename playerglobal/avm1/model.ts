/*
 * Fills the shared slot actionModel.current with functions that read, build and print actions. The
 * three bare imports are there for their effect: loading them registers their actions, and without
 * them the factory would not know those codes.
 */
import { actionModel } from "../swf/actionModel";
import { Action, ActionExecutionContext, type IAction } from "./Action";
import { readAction, readActions } from "./lists";
import { SWFActionValue, SWFRegisterParam } from "./push";
import {
  SWFButtonCondAction,
  SWFClipActionRecord,
  SWFClipActions,
  SWFClipEventFlags,
} from "./records";
import "./bodiless";
import "./nested";
import "./plainFields";

actionModel.current = {
  readAction,
  readActions,
  buttonCondAction: (data) => new SWFButtonCondAction(data),
  clipActions: (data, version) => new SWFClipActions(data, version),
  clipActionRecord: (data, version) => new SWFClipActionRecord(data, version),
  clipEventFlags: (data, version) => new SWFClipEventFlags(data, version),
  actionValue: (data) => new SWFActionValue(data),
  registerParam: (data) => new SWFRegisterParam(data),
  resolveOffsets: (actions) => Action.resolveOffsets(actions as IAction[]),
  bytecode(actions, labelCount, indent) {
    // One context serves the whole list in order, so constants set by one action reach later
    // pushes. The list must hold no null.
    const context = new ActionExecutionContext(actions as IAction[], [], labelCount);
    const lines = context.actions.map((action) => action!.toBytecode(indent, context));
    return { lines, endLabel: context.endLabel };
  },
};
