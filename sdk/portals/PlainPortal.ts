/*
 * Runs the game without any outside service, with a leaderboard panel made at the start. Until
 * then, and in any mode but 0, showing the leaderboard does nothing and a round ends at once.
 */
import { openPage } from "../core/page";
import { LeaderboardPanel } from "../windows/LeaderboardPanel";
import { BasicPortal } from "./BasicPortal";

/** A page of its own, or of a portal that offers nothing. The leaderboard is off until asked for. */
export class PlainPortal extends BasicPortal {
  private leaderboardMode = 1;
  private panel: LeaderboardPanel | undefined;

  override get isBusy(): boolean {
    return this.panel?.isOpen ?? false;
  }

  override async startGameAsync(): Promise<void> {
    // There are no scores to fetch here, so refresh is empty.
    this.panel = new LeaderboardPanel(this.services, { refresh() {}, openGame: openPage });
    this.panel.loadOtherGames();
  }

  override async endRoundAsync(): Promise<void> {
    if (this.isLeaderboardEnabled()) await this.panel?.open("Play now");
  }

  override showLeaderboard(): void {
    if (this.isLeaderboardEnabled()) this.panel?.open("Close");
  }

  override setLeaderboardMode(mode: number): boolean {
    this.leaderboardMode = mode;
    return true;
  }

  override isLeaderboardEnabled(): boolean {
    return this.leaderboardMode === 0;
  }
}
