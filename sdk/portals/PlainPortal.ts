import type { PortalAdapter, PortalName } from "../core/portal";
import type { Services } from "../core/Services";

/** A page that no portal serves, or one whose portal asks for nothing. */
export class PlainPortal implements PortalAdapter {
  private leaderboardMode = 1;

  constructor(
    readonly name: PortalName,
    private readonly services: Pick<Services, "storage">,
  ) {}

  getLocale(): undefined {}

  async initializeAsync(): Promise<void> {
    this.services.storage.setUserId("default");
  }

  async loadCloudDataAsync(): Promise<undefined> {}

  saveCloudData(): void {}

  setLoadingProgress(): void {}

  async startGameAsync(): Promise<void> {}

  start(): void {}

  async startRoundAsync(): Promise<void> {}

  async endRoundAsync(): Promise<void> {}

  showLeaderboard(): void {}

  setLeaderboardMode(mode: number): boolean {
    this.leaderboardMode = mode;
    return true;
  }

  isLeaderboardEnabled(): boolean {
    return this.leaderboardMode === 0;
  }
}
