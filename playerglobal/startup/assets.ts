import "../display/importFiles";
import { scripts } from "../kernel/ScriptLoader";
import "../media/swfSounds";
import "../render/imageDecoder";
import { fragmentLoader } from "../swf/fragmentLoader";
import "../swf/instance/symbols";
import "../swf/tags/SWFTagFactory";
import { downloadBundle, readBundle } from "./bundle";
import { constructAssets } from "./constructAssets";
import { parts } from "./parts";

/** On its way while the page is still being read; a failure is reported when start-up waits for it. */
const bundle = downloadBundle();
bundle.catch(() => {});

fragmentLoader.current = (id) => scripts.loadFragment(id);

parts.constructAssets = async () => {
  readBundle(await bundle);
  await constructAssets();
};
