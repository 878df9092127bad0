import { log } from "../log";
import type { PortalName } from "../portal";
import { RecordStore } from "./recordStore";
import { parseMembers, StoredDocument } from "./storedDocument";

const RECORD = "default";

/** What all games of the publisher on one site share: a device's id and a count of launches. */
export class CommonDocument extends StoredDocument {
  async initializeAsync(portal: PortalName): Promise<void> {
    const store = new RecordStore(`VarnokSDK/${portal}/Varnok.Common`);
    this.store = store;
    const begin = () => {
      this.members = parseMembers(store.getItem(RECORD)) ?? this.members;
      // A newer SDK finds the visit counted by the one that has loaded it.
      if (log.isGlobal()) this.countLaunch();
    };
    await store.openAsync(begin);
    begin();
    this.saveWhenLeaving();
  }

  protected saveNow(): void {
    this.store?.setItem(RECORD, this.toJson());
  }
}
