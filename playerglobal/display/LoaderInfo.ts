import { EventDispatcher } from "../events/EventDispatcher";

/** What is known of a loaded file. */
export class LoaderInfo extends EventDispatcher {}
