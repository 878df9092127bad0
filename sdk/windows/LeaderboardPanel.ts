import type { LeaderboardEntry } from "../contract";
import { environment } from "../core/environment";
import { htmlResource } from "../core/resources";
import { setRest } from "../core/rest";
import type { Services } from "../core/Services";
import { isMembers, parseMembers } from "../core/saves/storedDocument";
import { rootLayer } from "../core/screen/rootLayer";
import { say, translate } from "../core/texts";

type Player = LeaderboardEntry["player"];

interface OtherGame {
  readonly link: string;
  readonly image: string;
}

/** What a portal does for its panel. */
export interface PanelOwner {
  /** Asks for new scores and friends, which the panel shows when they come. */
  refresh(): void;
  openGame(link: string): void;
  /** Portals without it have no friends, and their panel has no tab for them. */
  invite?(friend?: string): void;
}

/** Milliseconds before scores are asked for again. */
const REFRESH_PAUSE = 60_000;
const OTHER_GAMES = 4;

/**
 * Covers the page with scores, friends and other games, on portals that have no page of their own
 * for them. It waits for the player to close it.
 */
export class LeaderboardPanel {
  private readonly layer = htmlResource("leaderboard/r3iFBInstantPanel.html");
  isOpen = false;
  private lastRefresh = Number.NEGATIVE_INFINITY;
  private otherGames: OtherGame[] = [];
  private closed = () => {};

  constructor(
    private readonly services: Pick<Services, "storage" | "leaderboard">,
    private readonly owner: PanelOwner,
  ) {
    Object.assign(this.layer.style, {
      width: "100%",
      height: "100%",
      top: "0px",
      left: "0px",
      pointerEvents: "auto",
      userSelect: "none",
    });
    translate(this.layer);
    const tabs = ["r3iFBIGLeaderboardTab", "r3iFBIGInviteFriendsTab"];
    const choose = (chosen: string) => {
      for (const tab of tabs) {
        this.part(tab)?.setAttribute("aria-pressed", String(tab === chosen));
        this.part(tab.replace("Tab", ""))!.hidden = tab !== chosen;
      }
    };
    for (const tab of tabs) this.part(tab)!.onclick = () => choose(tab);
    choose(tabs[0]);
    this.part("r3iFBIGPlay")!.onclick = () => this.close();
    this.part("r3iFBIGInviteMoreFriends")!.onclick = () => owner.invite?.();
    if (!owner.invite) {
      this.part(tabs[1])!.remove();
      this.part("r3iFBIGInviteMoreFriends")!.remove();
    }
  }

  /** Resolves when the player closes the panel. The button says what comes then. */
  open(button: "Play now" | "Close"): Promise<void> {
    this.part("r3iFBIGLeaderboardButtonText")!.textContent = say(button);
    if (performance.now() - this.lastRefresh >= REFRESH_PAUSE) {
      this.lastRefresh = performance.now();
      this.owner.refresh();
    }
    this.showOtherGames();
    this.showScores();
    rootLayer.addChild(this.layer);
    this.setOpen(true);
    this.closed();
    return new Promise((resolve) => {
      this.closed = resolve;
    });
  }

  close(): void {
    rootLayer.removeChild(this.layer);
    this.setOpen(false);
    this.closed();
  }

  private setOpen(isOpen: boolean): void {
    this.isOpen = isOpen;
    setRest("leaderboard", isOpen);
  }

  /** The player's last score may not have reached the portal's list yet. */
  showScores(): void {
    const { storage, leaderboard } = this.services;
    const rows = leaderboard
      .filter(({ player, score, rank }) => player.photo && player.name && score && rank)
      .map(({ player, score }) => {
        const own = player.id === storage.getUserId();
        return { player, score: own ? Math.max(score, storage.getScore()) : score };
      })
      .sort((a, b) => b.score - a.score)
      .map(({ player, score }, i) => {
        const rank = document.createElement("b");
        rank.textContent = String(i + 1);
        return row(player, `${score} ${say("Points")}`, rank);
      });
    this.part("r3iFBIGLeaderboard")!.replaceChildren(...rows);
  }

  showFriends(players: readonly Player[]): void {
    const rows = players.map((player) => {
      const button = document.createElement("button");
      button.type = "button";
      button.textContent = say("Invite");
      button.onclick = () => this.owner.invite?.(player.id);
      return row(player, "", button);
    });
    this.part("r3iFBIGInviteFriends")!.replaceChildren(...rows);
  }

  /** Other games of the publisher, from the configuration of the ads. iOS forbids such links. */
  loadOtherGames(): void {
    const config = parseMembers(this.services.storage.getAdConfig());
    const placements = Array.isArray(config?.placements) ? config.placements : [];
    const promotion = placements.findLast(
      (each) => isMembers(each) && each.name && each.type === "cross_promo",
    );
    const games = promotion?.games;
    this.otherGames = environment.os !== "iOS" && Array.isArray(games) ? games : [];
  }

  private showOtherGames(): void {
    const left = [...this.otherGames];
    const icons: HTMLImageElement[] = [];
    while (this.otherGames.length >= OTHER_GAMES && icons.length < OTHER_GAMES) {
      const [game] = left.splice(Math.floor(Math.random() * left.length), 1);
      const icon = new Image();
      icon.src = game.image;
      icon.onerror = () => icon.remove();
      icon.onclick = () => this.owner.openGame(game.link);
      icons.push(icon);
    }
    this.part("cross-promo")!.replaceChildren(...icons);
  }

  private part(id: string): HTMLElement | null {
    return this.layer.querySelector(`#${id}`);
  }
}

function row({ name, photo }: Player, points: string, end: HTMLElement): HTMLElement {
  const element = document.createElement("div");
  element.className = "sdk-row";
  const picture = new Image();
  picture.src = photo;
  picture.alt = "";
  const who = document.createElement("div");
  who.className = "sdk-who";
  const score = document.createElement("span");
  score.textContent = points;
  who.append(name, score);
  element.append(picture, who, end);
  return element;
}
