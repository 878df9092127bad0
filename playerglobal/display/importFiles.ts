/*
 * Installs the file loading of the SWF decoders: each request gets a Loader of its own and reports
 * to the listener it came with.
 */
import { Event } from "../events/Event";
import { IOErrorEvent } from "../events/IOErrorEvent";
import { decoders } from "../swf/decoders";
import { Loader } from "./Loader";

/* Importing this module lets SWF files use the classes of other files. */

decoders.file = {
  load(url, listener) {
    const loader = new Loader();
    const { contentLoaderInfo } = loader;
    contentLoaderInfo.addEventListener(Event.COMPLETE, () => {
      // A load may complete without a SWF; the listener then gets an error.
      if (loader._swf) listener.complete(loader._swf);
      else listener.error(`${url} is no SWF file.`);
    });
    contentLoaderInfo.addEventListener(IOErrorEvent.IO_ERROR, ({ text }: IOErrorEvent) =>
      listener.error(text),
    );
    loader.__loadSWFAsset(url);
  },
};
