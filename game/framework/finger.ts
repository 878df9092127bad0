import { Partner } from "../settings";

/** Fingers want other signs than a mouse. A laptop may have both: what pressed last counts. */
let isFinger = Partner.isMobile || globalThis.matchMedia?.("(pointer: coarse)").matches === true;

globalThis.addEventListener?.(
  "pointerdown",
  ({ pointerType }) => {
    isFinger = pointerType !== "mouse";
  },
  true,
);

export const usesFinger = (): boolean => isFinger;
