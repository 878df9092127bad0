import type { DisplayObject } from "../../display/DisplayObject";
import type { IDefinitionTag } from "../ITag";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";

/** An object that a file defines. */
interface Defined<Tag> extends DisplayObject {
  __tag: Tag | null;
  /** The file; null until the object is built. */
  __data: SWFTimelineContainer | null;
}

/** While the object is in use, so is its file. */
export function bindToFile<Tag extends IDefinitionTag>(object: Defined<Tag>, tag: Tag): void {
  object.__tag = tag;
  object.__data = tag.root;
  const internal = object.__internal;
  internal.__swfUID = tag.root?.uid ?? -1;
  internal.__swfTagUID = tag.characterId ?? -1;
  internal.__updateReferenceCount();
}

/** To be called first when an object is stopped: its file may be gone. */
export function leaveFile(object: Defined<IDefinitionTag>, swfUID: number): boolean {
  if (swfUID < 0 || swfUID !== object.__internal.__swfUID) return false;
  object.__tag = null;
  object.__data = null;
  return true;
}
