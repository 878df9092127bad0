import { register } from "zovir/model";
import { CharacterOther } from "./CharacterOther";

export class AngryDog extends CharacterOther {
  collideChars = 1;

  static {
    register(AngryDog, "VurArev::AngryDog");
  }

  jumpToSide(_toRight: boolean, _strength: number): void {}
}
