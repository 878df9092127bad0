import type { MovieClip } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { register } from "zovir/model";
import { navigateToURL, URLRequest } from "zovir/net";
import { getDefinitionByName } from "zovir/utils";
import { settings } from "../settings";

type Script = (clip: MovieClip) => void;
type Publisher = keyof typeof settings.publishers;

/** Of the walls of games, one frame each. */
const FIRST_GAMES = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];
const GAMES = [
  ...[3, 14, 13, 6, 7, 15, 12, 8, 4, 5, 9, 8, 1, 4, 2, 7],
  ...[6, 3, 1, 11, 2, 14, 13, 15, 11, 9, 3, 12, 10, 5, 10, 6],
];
const FRAME_RATE = 24;

/** What frames of publishers' clips do beyond the plain commands in their rows; they count from 1. */
const SCRIPTS: Readonly<Record<string, Readonly<Record<number, Script>>>> = {
  ad_pelbo_timeline: {
    1: leadsTo("pelbo", "click_overlay", "preloader"),
    35: plays("eye", "blink"),
    97: (clip) => showGames(clip, FIRST_GAMES),
    102: (clip) => showGames(part(clip, "bg_icons"), GAMES),
    109: (clip) => part(clip, "pelbo", "mouth").gotoAndStop("big_smile"),
    134: plays("pelbo", "eye", "blink"),
    152: (clip) => {
      part(clip, "pelbo", "arm_left").visible = false;
    },
    // The intro waits for the button, while all that is in it goes on moving.
    169: (clip) => {
      const intro = clip.parent as MovieClip;
      armPlay(part(clip, "btn_play"), [["bg", "hover"]], () => {
        intro.dispatchEvent(new Event("SponsorIntroPlay"));
      });
      intro.stop();
    },
    213: plays("pelbo", "eye", "blink"),
  },
  pratvo_logo_obj: {
    1: leadsTo("pelbo", "adobj_logo_click_overlay", "logo"),
    6: leadsTo("pelbo", "adobj_logo_click_overlay", "logo"),
    72: plays("adobj_logo_eye", "ablabel_logo_blink"),
  },
  "SponsorPelbo_fla::kelvane_splashscreen_34": {
    1: leadsTo("kelvane", "click_overlay", "splash"),
    104: (clip) => armPlay(part(clip, "play_button"), [["bg", "hover"], ["btn_text"]], endOf(clip)),
  },
  "SponsorPelbo_fla::dranek_splashscreen_45": {
    1: leadsTo("dranek", "click_overlay", "splash"),
    20: (clip) => armPlay(part(clip, "play_button"), [[]], endOf(clip)),
  },
  LurevaleGamesStinger_anim: {
    1: keepPace,
    133: (clip) => {
      clip.stop();
      restorePace(clip);
    },
  },
};

for (const [name, scripts] of Object.entries(SCRIPTS)) {
  const Plain = getDefinitionByName(name) as new () => MovieClip;
  class PublisherClip extends Plain {
    constructor() {
      super();
      for (const [frame, script] of Object.entries(scripts)) {
        this.addFrameScript(Number(frame) - 1, () => script(this));
      }
    }
  }
  register(PublisherClip, name);
}

function part(clip: MovieClip, ...path: readonly string[]): MovieClip {
  return path.reduce((at, name) => at.getChildByName(name) as MovieClip, clip);
}

/** The last word is the label from which the part plays. */
function plays(...path: readonly string[]): Script {
  return (clip) => part(clip, ...path.slice(0, -1)).gotoAndPlay(path.at(-1)!);
}

function showGames(wall: MovieClip, frames: readonly number[]): void {
  for (const [i, frame] of frames.entries()) part(wall, `game${i}`, "icon").gotoAndStop(frame);
}

/** Makes an area open the publisher's page, except on pages of its own. */
function leadsTo(publisher: Publisher, area: string, content: string): Script {
  return (clip) => {
    const { address, domain } = settings.publishers[publisher];
    const page = clip.loaderInfo?.url;
    const button = part(clip, area);
    if (!page || !address || button.buttonMode || isOn(domain, page)) return;
    button.buttonMode = true;
    button.mouseChildren = false;
    button.addEventListener(MouseEvent.CLICK, (event: MouseEvent) => {
      // What it lies in may lead to a page, too.
      event.stopPropagation();
      const query = new URLSearchParams({
        utm_campaign: "branding",
        utm_medium: "zovir",
        // What follows the page's path may name the player.
        utm_source: page.replace(/[?#].*/, ""),
        utm_content: content,
      });
      navigateToURL(new URLRequest(new URL(`/branding/link.php?${query}`, address).href), "_blank");
    });
  };
}

/** At one of the domain's names, not at the bare domain. */
function isOn(domain: string, page: string): boolean {
  const host = /:\/\/([^/]*)/.exec(page)?.[1] ?? "";
  return domain !== "" && host.slice(1).includes(domain);
}

/** The parts of the button that change under the pointer have a label for each way. */
function armPlay(
  button: MovieClip,
  changing: readonly (readonly string[])[],
  onClick: () => void,
): void {
  const show = (label: string) => () => {
    for (const path of changing) part(button, ...path).gotoAndPlay(label);
  };
  button.mouseChildren = false;
  button.buttonMode = true;
  button.addEventListener(MouseEvent.CLICK, (event: MouseEvent) => {
    // Elsewhere a press on the film may lead to the publisher.
    event.stopPropagation();
    onClick();
  });
  button.addEventListener(MouseEvent.MOUSE_OVER, show("mouseover"));
  button.addEventListener(MouseEvent.MOUSE_OUT, show("mouseout"));
}

/** The splash lies two clips deep in an intro, which ends on the frame with this label. */
function endOf(splash: MovieClip): () => void {
  const intro = splash.parent?.parent as MovieClip;
  return () => intro.gotoAndStop("yourFrameLabelHere");
}

/** Frame rates of the stage from before, by the clip that has changed it. */
const formerRates = new WeakMap<MovieClip, number>();

function keepPace(clip: MovieClip): void {
  const { stage } = clip;
  if (!stage || formerRates.has(clip)) return;
  formerRates.set(clip, stage.frameRate);
  stage.frameRate = FRAME_RATE;
  clip.addEventListener(Event.REMOVED_FROM_STAGE, () => restorePace(clip));
}

/** Once: others may have set it since. */
function restorePace(clip: MovieClip): void {
  const rate = formerRates.get(clip);
  if (rate === undefined || !clip.stage) return;
  formerRates.delete(clip);
  clip.stage.frameRate = rate;
}
