import { register } from "zovir/model";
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
}
