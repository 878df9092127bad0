import { register } from "zovir/model";
import { CharacterOther } from "./CharacterOther";

export class AngryDog extends CharacterOther {
  collideChars = 1;

  static {
    register(AngryDog, "VurArev::AngryDog");
  }

  playGav(): void {}

  jumpToSide(_toRight: boolean, _strength: number): void {}
}
