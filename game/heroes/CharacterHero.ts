import type { MovieClip } from "zovir/display";
import { register } from "zovir/model";
import { Character } from "../creatures/Character";
import type { HeroGroup, HeroGroups } from "../levels/heroSelection";
import { GameSettings } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";

export class CharacterHero extends Character {
  static lastSelectedWumba: CharacterHero | null = null;

  override isHero = true;
  override choosesContacts = true;
  override collideMyBits = GameSettings.BITS_CHAR;
  override collideMaskBits = GameSettings.BITS_CHAR_MASK;
  start_frame = "";
  mouseDist = 0;
  readonly point_mc = this.myMC.getChildByName("point_mc") as MovieClip;
  isOneSelected = false;
  isActionSelected = false;
  isActionSelectedAndHave = false;
  isSelected = false;
  waitLadder: PhysicsMovie | null = null;
  framesFalling = 0;
  myGrounds1: PhysicsMovie | null = null;
  myDynamicGroup: HeroGroup | null = null;

  static {
    register(CharacterHero, "VurArev::CharacterHero");
  }

  get canMouseGoJump(): boolean {
    return this.isGoState;
  }
  get isStanding(): boolean {
    return this.state === "stand";
  }
  get isActiveState(): boolean {
    return false;
  }
  get isGoing(): boolean {
    return this.state === "go";
  }
  get isFlying(): boolean {
    return this.state === "fly";
  }
  override createMyObject(): void {
    super.createMyObject();
    this.state = this.start_frame || "stand";
  }
  moveForwardLayer(): void {}
  addToGroup(_groups: HeroGroups, _ground: number | null = null): void {}
  showVictory(_on: boolean, _cheers: boolean): void {}
}
