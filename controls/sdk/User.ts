import { register } from "zovir/model";
import type { DataJoiner } from "../../sdk/contract";
import { ask, askText } from "./pageSDK";

/** The player, and the saved data that follows him to other devices. */
export class User {
  static {
    register(User, "com.varnokware.__.user::User");
  }

  getID(): string | null {
    return askText((sdk) => sdk.user.getID(), "default");
  }

  getName(): string | null {
    return askText((sdk) => sdk.user.getName(), "Guest");
  }

  getPhoto(): string | null {
    return askText((sdk) => sdk.user.getPhoto(), "");
  }

  /** Empty when nothing is stored. */
  getData(): string | null {
    return askText((sdk) => sdk.user.getData(), "");
  }

  setData(data: string): void {
    ask((sdk) => sdk.user.setData(String(data)), null);
  }

  /** For data of two devices. The SDK needs to know before it starts. */
  joinDataBy(join: DataJoiner): void {
    ask((sdk) => {
      sdk.user.joinData = join;
    }, null);
  }
}
