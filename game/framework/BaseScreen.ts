import { register } from "zovir/model";
import type { BaseGame } from "../sound/BaseGame";
import { Base } from "./Base";

/** What the game shows one at a time. */
export class BaseScreen extends Base {
  /** Set before the screen is shown. */
  myGame: BaseGame | null = null;

  static {
    register(BaseScreen, "VurArev.GameTemplate::BaseScreen");
  }
}
