import { register } from "zovir/model";
import { settings } from "../settings";

/** A publisher's services, which choose the page of games that each of its editions leads to. */
export class DraloGamesServices {
  static readonly iAm = new DraloGamesServices();
  readonly brandingManager = { getMoreGamesLink: () => this.moreGamesLink };
  private connectKey = "";

  static {
    register(DraloGamesServices, "DraloGamesServices", { plain: true });
  }

  /** The key tells the services which edition this is. */
  connect(key: string): void {
    this.connectKey = key;
  }

  /** Empty when there is no such service. */
  private get moreGamesLink(): string {
    const { draloGames } = settings.addresses;
    return draloGames && this.connectKey && `${draloGames}?key=${this.connectKey}`;
  }
}
