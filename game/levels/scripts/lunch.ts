import { MyFunc } from "../../framework/MyFunc";
import { PhysicsMovie } from "../../physics/PhysicsMovie";
import { play } from "../../sound/play";
import { create } from "../../symbols/create";
import type { Script } from "../LevelScript";
import type { WorkZone } from "../WorkZone";

/** In seconds, between two of them, and how many there are. */
const [BETWEEN, FLOCKS] = [0.2, 20];

/** The last of all levels ends under a sky full of petals, in the colours of the three. */
export const script: Script = {
  of: ["duck_bill"],
  event: PhysicsMovie.REMOVED_PHYSICS,
  run(zone) {
    for (let i = 0; i < FLOCKS; i++) zone.funcLater(() => release(zone, i), i * BETWEEN, []);
  },
};

function release(zone: WorkZone, i: number): void {
  const petals = create("mc_petals");
  petals.gotoAndStop(zone.wumbas[i % zone.wumbas.length].classS);
  petals.scaleX = 1.2 + MyFunc.random(5) / 10;
  petals.scaleY = petals.scaleX;
  zone.addChildExt(zone, petals, MyFunc.random(650), 230 + MyFunc.random(200));
  play("stars_sound vol=0.4", petals.x);
}
