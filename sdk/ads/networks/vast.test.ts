/*
 * Checks the networks of VAST_ROWS in two ways: the tag each one sends to the video player, and
 * what a run tells and records when the player answers with a given script of events. One
 * StandInPlayer serves all tests; it collects the requested tags and plays its current script, so
 * both are set anew before a run. The overlay stays shown at a fixed size because that size goes
 * into the tags. Tag tests run on real timers with fixed random and date values, the event tests
 * on a fake clock.
 */
import { afterEach, beforeAll, describe, expect, test, vi } from "vitest";
import { topHost } from "../../core/page";
import { rootLayer } from "../../core/screen/rootLayer";
import { settings } from "../../core/settings";
import { openAccounts } from "../../testing/openAccounts";
import { type AdRequest, startAd } from "../../testing/runAd";
import { StandInPlayer } from "../../testing/standInPlayer";
import { overlay } from "../overlay";
import { VAST_ROWS } from "./vastRows";

const player = new StandInPlayer();
const page = location.pathname;

beforeAll(() => {
  player.install();
  openAccounts();
  rootLayer.ensureHost();
  overlay.show();
  // These numbers come back in the expected tags, as in AV_WIDTH=600 and AV_HEIGHT=400.
  Object.assign(overlay.layer.style, { width: "600px", height: "400px" });
  const names = Object.values(VAST_ROWS).map(({ host = "" }) => host);
  // Rows that share a host, such as those of "gam", fall together into one entry. aolTest is added
  // by hand because it stands only in the variant of aol, which `names` does not read.
  const hosts = [...names, "aolTest"].map((host) => [host, `https://${host}`]);
  settings.ads.networks = Object.fromEntries(hosts);
});

afterEach(() => history.replaceState(null, "", page));

/**
 * Starts a run, gives it 20 ms to reach the player, ends it and returns the first tag requested,
 * or undefined if the network was not asked.
 */
async function tagOf(request: AdRequest, query = ""): Promise<string | undefined> {
  history.replaceState(null, "", page + query);
  // Fixes the drawn numbers: 0.5 becomes the cb=500 and correlator=500 of the expected tags.
  vi.spyOn(Math, "random").mockReturnValue(0.5);
  vi.spyOn(Date, "now").mockReturnValue(1_800_000_000_000);
  // The player is shared, so a tag left by an earlier run would be taken for this one's.
  player.tags.length = 0;
  const { run } = startAd(request);
  await new Promise((done) => setTimeout(done, 20));
  run.end("AD_CLOSED");
  vi.restoreAllMocks();
  // Only the encoded form of the page's host becomes HOST, so that the expected text does not
  // depend on where the tests run. A plain host stays, as in pageUrl=localhost.
  return player.tags[0]?.replaceAll(encodeURIComponent(topHost()), "HOST");
}

const template = "https://pubnx.test/[KEY]?u=[PAGE_URL]";

test.each([
  {
    what: "an empty query carries nothing about the player",
    request: { name: "Pelvort" },
    query: "",
    end: "&AV_URL=http%3A%2F%2FHOST&cb=500&AV_WIDTH=600&AV_HEIGHT=400",
  },
  {
    what: "the player's answer goes on as it came",
    request: { name: "aol", placement: "midroll" },
    query: "?gdpr=1&gdpr_consent=a%20b",
    end: "=?cb=500&gdpr=1&gdpr_consent=a%20b&pet=midroll&pageUrl=localhost&eov=eov",
  },
  {
    what: "a refusal goes to networks that understand it",
    request: { name: "netlink" },
    query: "?gdpr=1&npa=0&%",
    end: "&correlator=500&cust_params=game%3Dpuzzle&npa=0&gdpr=1&ltd=1",
  },
  {
    what: "others are not asked",
    request: { name: "exoclick" },
    query: "?gdpr=1",
    end: undefined,
  },
  {
    what: "a placement may have an account of its own",
    request: {
      name: "adsterra",
      placement: "midroll",
      settings: { idzone: "all", midroll_idzone: "own" },
    },
    query: "",
    end: "/watch.xml?key=own&custom=%7B%27width%27%3A%27600%27%2C%27height%27%3A%27400%27%7D&cb=500&vastref=localhost",
  },
  {
    what: "a gateway has a path of its own",
    request: { name: "lifestreet" },
    query: "",
    end: "https://lifestreet/gate/dynamic/slot6059312?adkey=4q8&ad_size=640x400",
  },
  {
    what: "the settings bring a whole tag",
    request: { name: "pubnx", settings: { vzId: template, preroll_vzId: "key" } },
    query: "",
    end: "https://pubnx.test/key?u=localhost",
  },
  {
    what: "a network is tried out with its test ads",
    request: { name: "aol", settings: { test: 1 } },
    query: "",
    end: "https://aolTest/a/h/own?cb=500&ctx.pubid=own&eov=eov",
  },
  {
    what: "a pool may be a file",
    request: { name: "cpmstar_ima", settings: { VAST: "1", poolid: "7" } },
    query: "",
    end: "&module=instream&nonlinear=false&zonefile=7&subpoolid=1",
  },
  {
    what: "settings bring no address of another kind",
    request: { name: "pubnx", settings: { vzId: "http://pubnx.test/" } },
    query: "",
    end: undefined,
  },
])("tags: $what", async ({ request, query, end }) => {
  const tag = await tagOf(request, query);
  // Only the tail is compared, as long as the expected text. Where `end` is undefined, the tag
  // itself must be undefined, which means that no request was made.
  expect(end && tag ? tag.slice(-end.length) : tag).toBe(end);
});

test.each(Object.keys(VAST_ROWS))("the tag of %s leaves no placeholder", async (name) => {
  // The consent string matters: with gdpr=1 alone a network such as exoclick is not asked and
  // there would be no tag to match. vzId is there for pubnx, which has no tag of its own.
  const tag = await tagOf({ name, settings: { vzId: template } }, "?gdpr=1&gdpr_consent=yes");
  expect(tag).toMatch(/^https:[^{}[\]]+$/);
});

const SHOWN = "ad shown succesfully";
const RESUMED = "Unknown, but probably closed successfully";

/** Networks that are asked only when their ad is shown; each with its record of an ad that just ends. */
const late: Record<string, string | undefined> = {
  adsense: undefined,
  smartadserver: RESUMED,
  aol: RESUMED,
  adsterra: RESUMED,
  exoclick: SHOWN,
  facebookaudiencenetwork: RESUMED,
  cpmstar_ima: RESUMED,
};

describe.each(Object.keys(VAST_ROWS))("an ad of %s", (name) => {
  // Tested with `in`, because adsense is a late network whose value is undefined. The value
  // decides something else: whether CONTENT_RESUME_REQUESTED ends the ad.
  const isLate = name in late;
  const loaded = isLate ? "AD_LOADED " : "";
  const seen = "AD_LOADED AD_VISIBLE AD_STARTED";
  // Silence thus gives "AD_LOADED AD_ERROR" for a late network such as aol, and only "NO_AD" for
  // an early one such as netlink.
  const failed = isLate ? "AD_ERROR" : "NO_AD";

  test.each([
    {
      script: ["LOADED", "STARTED", "CLICK", "COMPLETE"],
      told: `${seen} AD_CLICKED AD_COMPLETED`,
      record: SHOWN,
    },
    {
      script: ["LOADED", "STARTED", "SKIPPED"],
      told: `${seen} AD_CLOSED`,
      record: "User closed ad",
    },
    {
      script: ["LOADED", "STARTED", "CONTENT_RESUME_REQUESTED"],
      told: late[name] ? `${seen} AD_CLOSED` : seen,
      record: late[name],
    },
    { script: ["no ad"], told: `${loaded}AD_ERROR`, record: "no bid" },
    name === "harrenmediabanner"
      ? { script: ["overlay"], told: "AD_LOADED", record: undefined }
      : {
          script: ["overlay"],
          told: `${loaded}NO_AD`,
          record: "ad loaded but the loaded ad type is not linear",
        },
    {
      script: ["silence"],
      told: loaded + failed,
      record: "timeout for loading ad(our) 10000",
    },
  ])("that goes $script", async ({ script, told, record }) => {
    vi.useFakeTimers();
    player.script = script;
    const ad = startAd({ name, settings: { vzId: template } });
    // Goes just past the 10000 ms named in the timeout record, so that the silent script reaches
    // its end.
    await vi.advanceTimersByTimeAsync(10_100);
    expect(ad.told.join(" ")).toBe(told);
    expect(ad.records).toEqual(["request_ad", ...(record ? [`complete_ad: ${record}`] : [])]);
    // Some scripts leave the ad open, so it is closed here before the timers are counted. The
    // records were compared earlier and are not touched by this.
    ad.run.end("AD_CLOSED");
    expect(vi.getTimerCount()).toBe(0);
    vi.useRealTimers();
  });
});
