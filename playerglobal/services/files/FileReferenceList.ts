/*
 * Lets the player pick several files in one go and keeps a reference to each. The list is replaced
 * before the outcome event goes out, so a listener can read it at once.
 */
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { register } from "../../kernel/register";
import { chooseFiles } from "./chooseFiles";
import type { FileFilter } from "./FileFilter";
import { FileReference } from "./FileReference";

/** Several files that the player chooses at once. */
export class FileReferenceList extends EventDispatcher {
  private _files: FileReference[] | undefined;

  static {
    register(FileReferenceList, "zovir.net::FileReferenceList");
  }

  get fileList(): FileReference[] | undefined {
    return this._files;
  }

  /** The outcome comes as "select" or "cancel". */
  browse(typeFilter: readonly FileFilter[] | null = null): boolean {
    chooseFiles(typeFilter, true, (files) => {
      this._files = files.map((file) => new FileReference().__fromFile(file));
      // Closing the chooser without a choice gives zero files, which counts as a cancel; by then
      // an empty list has already replaced the former one.
      this.dispatchEvent(new Event(files.length > 0 ? Event.SELECT : Event.CANCEL));
    });
    return true;
  }
}
