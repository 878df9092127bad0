import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { EventDispatcher } from "../EventDispatcher";
import type { GameInputDevice } from "./GameInputDevice";

/**
 * Game controllers are not supported: there never is one.
 *
 * [Event(name="deviceAdded", type="zovir.events.GameInputEvent")]
 * [Event(name="deviceRemoved", type="zovir.events.GameInputEvent")]
 * [Event(name="deviceUnusable", type="zovir.events.GameInputEvent")]
 */
export class GameInput extends EventDispatcher {
  static {
    register(GameInput, "zovir.ui::GameInput");
  }

  static get isSupported(): boolean {
    return false;
  }

  static get numDevices(): int {
    return 0;
  }

  static getDeviceAt(_index: int): GameInputDevice | null {
    return null;
  }
}
