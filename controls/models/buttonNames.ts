import { constants } from "zovir/model";

/** The states of a button, as controls write them and as views choose their pictures by them. */
export const ButtonsState = constants("com.varnokware.constants.base::ButtonsState", {
  BUTTON_UP: "up",
  BUTTON_DOWN: "down",
  BUTTON_DISABLED: "disabled",
  /** Neither pressed nor released: a stick or a wheel has moved. */
  BUTTON_CANGED: "canged",
});
export type ButtonState = "up" | "down" | "disabled" | "canged";

/** The buttons of a control. */
export const ButtonsType = constants("com.varnokware.constants.base::ButtonsType", {
  AROWS_UP: "up",
  AROWS_DOWN: "down",
  AROWS_LEFT: "left",
  AROWS_RIGHT: "right",
  PEDAL_GAS: "gas",
  PEDAL_BRAKE: "brake",
  SINGLE_BUTTON: "singleButton",
});
export type ArrowName = "up" | "down" | "left" | "right";
export type PedalName = "gas" | "brake";
