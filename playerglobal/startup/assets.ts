import "../display/importFiles";
import "../media/swfSounds";
import "../render/bitmap/imageDecoder";
import "../swf/instance/symbols";
import "../swf/tags/SWFTagFactory";
import { downloadBundle, readBundle } from "./bundle";
import { BUNDLE_FILE } from "./bundleFormat";
import { constructAssets } from "./constructAssets";
import { arrivalOf } from "./download";
import { followUp } from "./followUp";
import { parts } from "./parts";
import { withTimeLimit } from "./timeLimit";

/** On its way while the page is still being read; a failure is reported when start-up waits for it. */
let bundle: Promise<ArrayBuffer> | null = downloadBundle(BUNDLE_FILE);
bundle.catch(() => {});

parts.constructAssets = async () => {
  // Let go, since the records have their own parts of it.
  const file = bundle;
  bundle = null;
  if (file !== null) await arrivalOf(file.then(readBundle));
  await withTimeLimit(constructAssets(), "Preparing the game's files");
};
parts.followUp = followUp;
