/*
 * Showing the window puts the game to rest under the reason "question", and hiding it lifts that
 * reason, so closing has to go through hide(). "Yes" calls exitApp and leaves the window open.
 */
import { exitApp } from "../core/phoneShell";
import { setRest } from "../core/rest";
import { Dialog } from "./Dialog";

/** Asks whether to leave the game, which rests meanwhile. */
class ExitWindow extends Dialog {
  override show(): void {
    setRest("question", true);
    super.show();
  }

  override hide(): void {
    super.hide();
    setRest("question", false);
  }
}

export const exitWindow: Dialog = new ExitWindow(
  "Would you like to quit the game?",
  { sideways: 0.125, upright: 200 / 2200 },
  [
    { text: "Yes", color: "#9ca4aa", art: "btn_yes", press: exitApp },
    { text: "No", color: "#ffffff", art: "btn_no", press: () => exitWindow.hide() },
  ],
);
