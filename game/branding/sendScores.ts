import { IOErrorEvent, SecurityErrorEvent } from "zovir/events";
import { trace } from "zovir/model";
import { URLLoader, URLRequest, URLRequestMethod, URLVariables } from "zovir/net";
import { settings } from "../settings";

/**
 * Sends a record as a form with the one field "data"; nobody waits for the answer. The page says where
 * to, so hosts that this edition does not know get nothing.
 */
export function sendScores(address: string | null, record: object): boolean {
  const data = JSON.stringify(record);
  trace(data);
  if (!address || !isKnown(address)) return false;
  const request = new URLRequest(address);
  request.method = URLRequestMethod.POST;
  request.data = Object.assign(new URLVariables(), { data });
  const loader = new URLLoader();
  for (const failure of [IOErrorEvent.IO_ERROR, SecurityErrorEvent.SECURITY_ERROR]) {
    loader.addEventListener(failure, () => trace(`The scores did not reach ${address}.`));
  }
  loader.load(request);
  return true;
}

function isKnown(address: string): boolean {
  try {
    return settings.hosts.scores.includes(new URL(address, globalThis.location?.href).host);
  } catch {
    return false;
  }
}
