/*
 * Names two strings that tell whether a flush is done or pending.
 */
import { abstractConstants } from "../kernel/constants";

export const SharedObjectFlushStatus = abstractConstants("zovir.net::SharedObjectFlushStatus", {
  FLUSHED: "flushed",
  PENDING: "pending",
});
