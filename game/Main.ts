import { Sprite, type Stage } from "zovir/display";
import { Event } from "zovir/events";
import type { Rectangle } from "zovir/geom";
import { libraryReady, register, trace, whenLibraryReady } from "zovir/model";
import { ContextMenu, ContextMenuItem } from "zovir/ui";
import { GamepadEvent } from "../controls/events/GamepadEvent";
import { Gamepad } from "../controls/Gamepad";
import { Varnok } from "../controls/sdk/Varnok";
import { Preloader, PUBLISHERS } from "./branding/Preloader";
import { AREA, Cor } from "./framework/Cor";
import { SharedObjectProxy } from "./progress/SharedObjectProxy";
import { Game } from "./screens/Game";
import { Partner, settings, VERSION } from "./settings";

/** In device pixels: on longer screens, textures in full fineness would take several hundred megabytes. */
const LONGEST_FINE_SCREEN = 3000;
/** Device pixels that nobody can tell apart: large drawings need fewer of their own there. */
const DENSE = 3;

/** The game's first object. It keeps the game's area whole, centred and as large as fits. */
export class Main extends Sprite {
  /* For those who find the game by its classes' names, as the readers in `Game` and `Preloader`. */
  static readonly corX = Cor.corX;
  static readonly corY = Cor.corY;
  static readonly corX_ = Cor.corX_;
  static readonly corY_ = Cor.corY_;

  static {
    register(Main, "Main");
  }

  static get gameStarted(): boolean {
    return Game.iAm?.hasServices ?? false;
  }

  constructor() {
    super();
    if (this.stage) this.init();
    else this.addEventListener(Event.ADDED_TO_STAGE, this.init);
  }

  init(): void {
    this.removeEventListener(Event.ADDED_TO_STAGE, this.init);
    const { stage } = this;
    if (!stage) return;
    if (settings.loadingClass && !(this.parent instanceof Preloader)) {
      this.addChild(new Preloader());
      return;
    }
    // The menu shows the publisher's name at once.
    if (libraryReady(PUBLISHERS) || !settings.isSponsor) this.begin();
    else whenLibraryReady(PUBLISHERS).then(this.begin);
  }

  begin(): void {
    const { stage } = this;
    if (!stage) return;
    stage.align = "TL";
    stage.scaleMode = "noScale";
    const side = Math.max(stage.stageWidth, stage.stageHeight) * devicePixelRatio;
    if (side > LONGEST_FINE_SCREEN || devicePixelRatio >= DENSE) stage.quality = "medium";
    stage.addEventListener(GamepadEvent.VIEWPORT, (event: GamepadEvent) =>
      this.fit(stage, event.data),
    );
    Gamepad.initialize(stage, "auto");
    this.contextMenu = versionMenu();
    const game = new Game();
    this.addChild(game);
    this.startServices(game);
  }

  private fit(stage: Stage, { width, height }: Rectangle): void {
    const scale = Math.min(width / AREA.width, height / AREA.height);
    Cor.fit(stage.stageWidth, stage.stageHeight, scale);
    trace(`${stage.stageHeight / AREA.height}, ${scale}`);
    this.scaleX = scale;
    this.scaleY = scale;
    this.x = Cor.deltaX;
    this.y = Cor.deltaY;
  }

  /** The game does not wait for them. */
  private startServices(game: Game): void {
    Varnok.user.joinDataBy(SharedObjectProxy.join);
    Varnok.initializeAsync(Partner.bundleID).then(() => {
      game.connectUser(Varnok.user);
      Varnok.startGameAsync().then(() => {
        game.hasServices = true;
        trace("Varnok.startGameAsync");
      });
    });
  }
}

function versionMenu(): ContextMenu {
  const menu = new ContextMenu();
  menu.hideBuiltInItems();
  menu.builtInItems.quality = true;
  menu.customItems?.push(new ContextMenuItem(`version: ${VERSION}`));
  return menu;
}
