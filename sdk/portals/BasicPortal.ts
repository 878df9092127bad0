/*
 * Gives each call of a portal a harmless default: promises resolve at once, questions are answered
 * with false or undefined, and orders do nothing. A portal built on it overrides just the calls it
 * supports.
 */
import type { PortalAdapter, PortalName } from "../core/portal";
import type { Services } from "../core/Services";

/** A portal that asks for nothing and keeps nothing: the others say where they differ. */
export class BasicPortal implements PortalAdapter {
  constructor(
    readonly name: PortalName,
    protected readonly services: Services,
  ) {}

  get isBusy(): boolean {
    return false;
  }

  getLocale(): string | undefined {
    return undefined;
  }

  async initializeAsync(): Promise<void> {
    // An override that does not call this one has to set a user id itself.
    this.services.storage.setUserId("default");
  }

  async loadCloudDataAsync(): Promise<string | undefined> {
    // Undefined stands for no save in the cloud, which is not a failure.
    return undefined;
  }

  saveCloudData(_text: string): void {}

  setLoadingProgress(_percent: number): void {}

  async startGameAsync(): Promise<void> {}

  start(): void {}

  async startRoundAsync(): Promise<void> {}

  async endRoundAsync(_reason: string): Promise<void> {}

  showLeaderboard(): void {}

  setLeaderboardMode(_mode: number): boolean {
    return false;
  }

  isLeaderboardEnabled(): boolean {
    return false;
  }
}
