import { Dialog } from "./Dialog";

/** Tells the player to turn the network on, and leaves when he has. */
export const offlineWindow: Dialog = new Dialog(
  "Enable Internet connection",
  { sideways: 0.1, upright: 190 / 2200 },
  [{ text: "Ok", color: "#9ca4aa", art: "btn_yes", press: () => offlineWindow.hide() }],
);

window.addEventListener("online", () => offlineWindow.hide());
