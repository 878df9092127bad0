import { startNative } from "../kernel/native/startNative";
import { prepareLocalStorage } from "../kernel/storage";
import { isWebAssemblyUsable } from "../kernel/system/webAssembly";
import { getCtx } from "./contexts";
import { arrivalOf } from "./download";
import { parts } from "./parts";
import { withTimeLimit } from "./timeLimit";

const withWebAssembly = isWebAssemblyUsable();

/** Loads while the page is still being read; a failure is reported when start-up waits for it. */
const native = startNative(withWebAssembly);
native.catch(() => {});

/** Prepares what everything else needs: something to draw on, saved data, the codec module. */
export async function kernel(): Promise<void> {
  if (parts.createContext) getCtx(0);
  await withTimeLimit(prepareLocalStorage(), "Reading what was saved");
  await arrivalOf(native);
}
