import { scripts } from "../kernel/ScriptLoader";
import { symbolFactory } from "../swf/symbolFactory";
import { lent } from "./lent";
import { parts } from "./parts";

const EXTRAS = import.meta.url.replace(/[^/]*$/, "extras.js");

Object.assign(globalThis.asc, { lent });
// Pages that are built by themselves have no second script.
if (Object.keys(lent).length > 0) {
  // Nothing on the stage waits for them.
  parts.extras = () => scripts.load(EXTRAS);
  // A file with videos does, and the script has a loader for them in place of this one.
  symbolFactory.prepareVideo = async () => {
    await scripts.load(EXTRAS);
    await symbolFactory.prepareVideo?.();
  };
}
