import { Event } from "zovir/events";
import { register, trace } from "zovir/model";
import { URLLoader, URLRequest } from "zovir/net";
import { XML } from "zovir/xml";

export interface MusicQueue {
  /** Requests of the tracks; the other fields name them by their places here. */
  readonly arr: readonly string[];
  /** For each track, what may follow it. */
  readonly good: readonly (readonly number[])[];
  /** What may come first. */
  readonly start: readonly number[];
}

/** What is played for a name, where that is not the sound of the same name. */
export class QuestData {
  /** A request, or "cycle!" and the name of a music queue. */
  static readonly Sounds: Record<string, string> = {
    water_splash1_now: "water_splash1",
  };
  static readonly MusicQueues: Record<string, MusicQueue> = {};

  static myLoader: URLLoader | null = null;
  private static _xml: XML | null = null;

  static {
    register(QuestData, "VurArev::QuestData");
  }

  /** The document that was loaded last. */
  static get xml(): XML | null {
    return QuestData._xml;
  }

  static soundFor(name: string): string | null {
    return Object.hasOwn(QuestData.Sounds, name) ? QuestData.Sounds[name] : null;
  }

  static setXmlFromFile(url: string): void {
    const loader = new URLLoader();
    QuestData.myLoader = loader;
    loader.addEventListener(Event.COMPLETE, () => {
      QuestData._xml = new XML(loader.data);
      trace("onLoadXml", QuestData._xml);
    });
    loader.load(new URLRequest(url));
  }
}
