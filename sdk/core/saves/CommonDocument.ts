import { log } from "../log";
import type { PortalName } from "../portal";
import { RecordStore } from "./recordStore";
import { parseMembers, StoredDocument } from "./storedDocument";

const RECORD = "default";

/** What all games of the publisher on one site share: a device's id and a count of launches. */
export class CommonDocument extends StoredDocument {
  async initializeAsync(portal: PortalName): Promise<void> {
    this.store = new RecordStore(`VarnokSDK/${portal}/Varnok.Common`);
    await this.store.openAsync();
    this.members = parseMembers(this.store.getItem(RECORD)) ?? {};
    this.saveWhenLeaving();
    // A newer SDK finds the visit counted by the one that has loaded it.
    if (log.isGlobal()) this.countLaunch();
  }

  protected saveNow(): void {
    this.store?.setItem(RECORD, this.toJson());
  }
}
