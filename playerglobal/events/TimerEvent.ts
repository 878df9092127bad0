import { lazy } from "../kernel/definitions";
import { ObjectPool } from "../kernel/ObjectPool";
import { register } from "../kernel/register";
import { Event } from "./Event";
import { cleanEvent } from "./eventPool";
import { stageHook } from "./stageHook";

export class TimerEvent extends Event {
  static readonly TIMER = "timer";
  static readonly TIMER_COMPLETE = "timerComplete";

  static {
    register(TimerEvent, "zovir.events::TimerEvent");
  }

  static override get __pool(): ObjectPool<TimerEvent> {
    return lazy(
      TimerEvent,
      "__pool",
      () => new ObjectPool<TimerEvent>(() => new TimerEvent(""), cleanEvent),
    );
  }

  override clone(): Event {
    return new TimerEvent(this.type, this.bubbles, this.cancelable);
  }

  override toString(): string {
    return this.formatToString("TimerEvent", "type", "bubbles", "cancelable", "eventPhase");
  }

  updateAfterEvent(): void {
    stageHook.current?.updateAfterEvent();
  }
}
