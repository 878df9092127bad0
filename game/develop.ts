import "./start";
import { LevelEditor } from "./editor/LevelEditor";
import { Game } from "./screens/Game";
import { ScreenLevel } from "./screens/ScreenLevel";
import { settings } from "./settings";

/* The game as the studio builds it for itself: "?develop=1" opens the levels with their editor. */

if (new URLSearchParams(location.search).has("develop")) {
  settings.isDevelop = true;
  let editor: LevelEditor | null = null;
  ScreenLevel.tools = () => {
    editor ??= new LevelEditor(Game.iAm);
    return editor;
  };
}
