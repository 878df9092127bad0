/*
 * Defines the event that a timer sends for its ticks and its completion. Timer takes one from the
 * pool, uses it for both messages and releases it, so a listener must not rely on it after its
 * call.
 */
import { lazy } from "../kernel/definitions";
import { ObjectPool } from "../kernel/ObjectPool";
import { register } from "../kernel/register";
import { Event } from "./Event";
import { cleanEvent } from "./eventPool";
import { stageHook } from "./stageHook";
import { describeEvent } from "./valueEvent";

export class TimerEvent extends Event {
  static readonly TIMER = "timer";
  static readonly TIMER_COMPLETE = "timerComplete";

  static {
    describeEvent(TimerEvent, "TimerEvent", []);
    register(TimerEvent, "zovir.events::TimerEvent");
  }

  static override get __pool(): ObjectPool<TimerEvent> {
    return lazy(
      TimerEvent,
      "__pool",
      () => new ObjectPool<TimerEvent>(() => new TimerEvent(""), cleanEvent),
    );
  }

  updateAfterEvent(): void {
    // Does nothing while no stage hook is set.
    stageHook.current?.updateAfterEvent();
  }
}
