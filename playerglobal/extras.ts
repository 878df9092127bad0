/**
 * The page's second script: what is found by name alone, and by no program before its first picture.
 * It comes after that, and works with the classes of the first script, which must not need these. The
 * folders are named here alone: the build reads this list to leave them out of the first script.
 */
import { closeSection } from "./kernel/sections";

import.meta.glob(
  [
    "./{air,avm1,display/overlays,display3D,events/rare,language/rare,media/*,reflection,services/*,swf/instance/video,text/{globalization,engine/lines,stageText}}/**/*.ts",
    "!./**/*.test.ts",
    "!./**/testing{.ts,/**}",
  ],
  { eager: true },
);

closeSection();
