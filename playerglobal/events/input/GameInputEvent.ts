/*
 * Carries the device that an event is about, next to the usual type, bubbles and cancelable. The
 * device is fixed at construction and read back through the getter.
 */
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { Event } from "../Event";
import { GameInputDevice } from "./GameInputDevice";

/** Clones and prints as a plain event. */
export class GameInputEvent extends Event {
  static readonly DEVICE_ADDED = "deviceAdded";
  static readonly DEVICE_REMOVED = "deviceRemoved";
  static readonly DEVICE_UNUSABLE = "deviceUnusable";

  private readonly _device: GameInputDevice | null;

  static {
    register(GameInputEvent, "zovir.events::GameInputEvent");
  }

  constructor(
    type: string,
    bubbles = false,
    cancelable = false,
    device: GameInputDevice | null = null,
  ) {
    super(type, bubbles, cancelable);
    // The check runs on the default null as well, so an event may go without a device.
    this._device = strict(device, GameInputDevice);
  }

  get device(): GameInputDevice | null {
    return this._device;
  }
}
