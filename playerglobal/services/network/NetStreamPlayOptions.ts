/*
 * Holds what a program asks for when it plays or changes a stream, as plain fields with starting
 * values, beside the string constants for transitions and for appended bytes.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { abstractConstants } from "../../kernel/constants";
import { register } from "../../kernel/register";

export const NetStreamAppendBytesAction = abstractConstants(
  "zovir.net::NetStreamAppendBytesAction",
  {
    RESET_BEGIN: "resetBegin",
    RESET_SEEK: "resetSeek",
    END_SEQUENCE: "endSequence",
  },
);

export const NetStreamPlayTransitions = abstractConstants("zovir.net::NetStreamPlayTransitions", {
  APPEND: "append",
  RESET: "reset",
  SWITCH: "switch",
  SWAP: "swap",
  STOP: "stop",
  RESUME: "resume",
  APPEND_AND_WAIT: "appendAndWait",
});

export class NetStreamPlayOptions extends EventDispatcher {
  streamName: string | null = null;
  oldStreamName: string | null = null;
  start = -2;
  len = -1;
  offset = -1;
  /**
   * Any string is taken here: nothing in the class ties the value to NetStreamPlayTransitions.
   */
  transition: string | null = null;

  static {
    register(NetStreamPlayOptions, "zovir.net::NetStreamPlayOptions");
  }
}
