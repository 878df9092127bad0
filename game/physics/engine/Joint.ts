import * as planck from "planck";

type Core = planck.RevoluteJoint | planck.DistanceJoint | planck.PrismaticJoint;

interface Motor {
  enabled: boolean;
  /** In radians a second for a pin, in metres a second along the axis of a slide. */
  speed: number;
  /** What it can do at most: newtons, or newton metres for a pin. */
  readonly limit: number;
}

/** Ties two bodies together. When one of them is destroyed, the joint is gone as well. */
export class Joint {
  /** Used in this folder only. Null before the joint begins and after its end. */
  core: Core | null = null;
  private readonly make: () => Core;
  private readonly motor: Motor;

  constructor(make: () => Core, motor: Motor = { enabled: false, speed: 0, limit: 0 }) {
    this.make = make;
    this.motor = motor;
  }

  setMotor(enabled: boolean): void {
    this.motor.enabled = enabled;
    this.drive();
  }

  /** Used in this folder only. */
  begin(world: planck.World): void {
    this.core = world.createJoint(this.make());
    this.core?.setUserData(this);
    this.drive();
  }

  private drive(): void {
    const { core, motor } = this;
    if (core === null || core instanceof planck.DistanceJoint) return;
    if (core instanceof planck.RevoluteJoint) core.setMaxMotorTorque(motor.limit);
    else core.setMaxMotorForce(motor.limit);
    core.setMotorSpeed(motor.speed);
    core.enableMotor(motor.enabled);
  }
}
