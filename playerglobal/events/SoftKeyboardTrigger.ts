/*
 * Names two kinds of trigger as string constants and registers the class holding them.
 */
import { register } from "../kernel/register";

export class SoftKeyboardTrigger {
  static readonly CONTENT_TRIGGERED = "contentTriggered";
  static readonly USER_TRIGGERED = "userTriggered";

  static {
    register(SoftKeyboardTrigger, "zovir.events::SoftKeyboardTrigger");
  }
}
