import type { DataJoiner, SDKUser } from "../contract";
import type { Storage } from "./saves/Storage";

export class User implements SDKUser {
  constructor(private readonly storage: Storage) {}

  getID(): string {
    return this.storage.getUid();
  }

  getName(): string {
    return this.storage.getValue("user.name", "Guest");
  }

  getPhoto(): string {
    return this.storage.getValue("user.photo", "");
  }

  getData(): string {
    return this.storage.getValue("user.data", "");
  }

  setData(data: string): void {
    this.storage.setValue("user.data", data);
  }

  get joinData(): DataJoiner | undefined {
    return this.storage.joinData;
  }
  set joinData(join: DataJoiner | undefined) {
    this.storage.joinData = join;
  }
}
