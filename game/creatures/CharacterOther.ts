import { register } from "zovir/model";
import { Character } from "./Character";

export class CharacterOther extends Character {
  static {
    register(CharacterOther, "VurArev::CharacterOther");
  }
}
