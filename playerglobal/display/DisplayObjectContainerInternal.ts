import { DisplayObjectInternal } from "./DisplayObjectInternal";

export class DisplayObjectContainerInternal extends DisplayObjectInternal {
  /** Index 0 is drawn first; entries behind the length are empty. */
  _children: DisplayObjectInternal[] | null = null;
  _childrenLength = 0;
  _mouseChildren = true;
}
