/** Shows where the game is sold. */
class StorePanel {
  enable(): void {}
  disable(): void {}
}

export const storePanel = new StorePanel();
