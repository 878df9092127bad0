import { register, trace } from "zovir/model";
import { sendScores } from "./sendScores";

/** Tells a publisher's server of each won level. Its page says who plays, and where the server is. */
export class FostikApi {
  static user_id = 0;
  static game_id = 0;
  static player_name: string | null = null;
  static save_data_url: string | null = null;
  /** How far the player had come before; NaN when the page does not know. */
  static level = Number.NaN;
  static lang: string | null = null;

  static {
    register(FostikApi, "FostikApi");
  }

  static initWithZovirVars(parameters: object): void {
    const given = parameters as Readonly<Record<string, unknown>>;
    const textOf = (value: unknown): string | null => (typeof value === "string" ? value : null);
    FostikApi.user_id = Number(given.user_id) | 0;
    FostikApi.game_id = Number(given.game_id) | 0;
    FostikApi.player_name = textOf(given.player_name);
    FostikApi.save_data_url = textOf(given.save_data_url);
    FostikApi.level = Number(given.level ?? Number.NaN);
    FostikApi.lang = textOf(given.lang);
  }

  static saveState(score: number, level: number): void {
    const { user_id, player_name, game_id } = FostikApi;
    FostikApi.saveScore_(user_id, player_name, score | 0, game_id, level);
  }

  static saveScore_(
    user_id: number,
    player_name: string | null,
    score: number,
    game_id: number,
    level: number,
  ): void {
    const record = { user_id, score, game_id, level, player_name: String(player_name) };
    if (!sendScores(FostikApi.save_data_url, record)) trace("no fostik api");
  }
}
