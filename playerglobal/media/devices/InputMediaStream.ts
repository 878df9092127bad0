import { EventDispatcher } from "../../events/EventDispatcher";
import { register } from "../../kernel/register";
import { IDataInput } from "../../language/IDataInput";
import { answer } from "../../language/rare/stubs";

const SILENT =
  "readBoolean readByte readBytes readDouble readFloat readInt readMultiByte readObject readShort readUTF readUTFBytes readUnsignedByte readUnsignedInt readUnsignedShort open close";

export interface InputMediaStream extends IDataInput {
  open(): void;
  close(): void;
}

/**
 * The bytes of a recording, which never come.
 *
 * [Event(name="complete", type="zovir.events.Event")]
 * [Event(name="progress", type="zovir.events.ProgressEvent")]
 * [Event(name="ioError", type="zovir.events.IOErrorEvent")]
 * [Event(name="close", type="zovir.events.Event")]
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the class answers for all of them.
export class InputMediaStream extends EventDispatcher {
  static {
    register(InputMediaStream, "zovir.media::InputMediaStream", { implements: [IDataInput] });
    answer(InputMediaStream.prototype, {
      drops: "bytesAvailable endian objectEncoding",
      returns: Object.fromEntries(SILENT.split(" ").map((name) => [name, undefined])),
    });
  }
}
