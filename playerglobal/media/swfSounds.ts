import { Event } from "../events/Event";
import { IOErrorEvent } from "../events/IOErrorEvent";
import type { ByteArray } from "../language/ByteArray";
import { type DecoderListener, decoders, type SoundDecoder } from "../swf/decoders";
import { getContext } from "./audioContext";
import { Sound } from "./Sound";

/** Sounds of SWF files. Importing this module makes them audible. */
class SWFSounds implements SoundDecoder {
  decode(mp3: ByteArray, listener: DecoderListener<Sound>): Sound {
    const sound = new Sound();
    const end = (event: Event): void => {
      sound.removeEventListener(Event.COMPLETE, end);
      sound.removeEventListener(IOErrorEvent.IO_ERROR, end);
      // Some browsers are forgiven that they cannot decode; the sound then completes without data.
      const hasFailed = event.type !== Event.COMPLETE || (!sound._buffer && getContext() !== null);
      if (hasFailed) listener.error("The sound cannot be decoded.");
      else listener.complete(sound);
    };
    sound.addEventListener(Event.COMPLETE, end);
    sound.addEventListener(IOErrorEvent.IO_ERROR, end);
    sound.__loadCompressedDataFromArrayBuffer(mp3.buffer);
    return sound;
  }
}

decoders.sound = new SWFSounds();
