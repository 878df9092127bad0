/**
 * A network that answers with a document about a video. Its address is that of its host and the tag.
 *
 * In a tag, `{name}` stands for a value of the page, of the publisher's account, or of the network's
 * settings, where those of the placement, "midroll_name", come before the general one. `{?key=name}` is the whole pair, and is
 * missing without a value. `[NAME]` is drawn for each request.
 */
export interface VastRow {
  /** Its name in the settings. Without one the network's settings bring the whole tag. */
  readonly host?: string;
  /** What stands between the host and the tag. */
  readonly path?: string;
  /** The network's setting that takes the place of host and path. */
  readonly baseParam?: string;
  readonly tag: string;
  /** What is different when the network's setting of that name is "1". */
  readonly variant?: { readonly setting: string } & Partial<VastRow>;
  /** Settings and what they are without an entry. */
  readonly params?: Readonly<Record<string, string>>;
  /** The ad is sought before it is shown, or only then; those need a black ground while they load. */
  readonly asks: "early" | "late";
  readonly black?: true;
  /** No close button while an ad loads: always, or for the network's first ad. */
  readonly closesLate?: "always" | "first";
  /** The network's ads lay themselves out only when their size changes. */
  readonly nudged?: true;
  readonly playsOverlays?: true;
  /** A click leaves the video standing: goes on after so many milliseconds. */
  readonly resumeAfterClick?: number;
  /** The record of an ad that only says that the game may go on. */
  readonly resumed?: string;
}

const RESUMED = "Unknown, but probably closed successfully";
const OUTPUT = "&gdfp_req=1&output=vast&unviewed_position_start=1&env=vp&impl=s&correlator=";
const REFUSAL = "{?gdpr_consent}{?gdpr}{?ltd}";

export const VAST_ROWS: Readonly<Record<string, VastRow>> = {
  Pelvort: {
    host: "pelvort",
    tag: "/api/adserver/vast3/?AV_PUBLISHERID={publisherId}&AV_CHANNELID={avChannelId}&AV_URL={origin}&cb={int}&AV_WIDTH=[WIDTH]&AV_HEIGHT=[HEIGHT]{?AV_CCPA=saleRefused}{?AV_GDPR=gdpr}{?AV_CONSENT=gdpr_consent}",
    asks: "early",
  },
  selectmedia: {
    host: "selectmedia",
    tag: "/api/adserver61/vast/?AV_PUBLISHERID={publisherId}&AV_CHANNELID={channelId}&AV_URL={origin}&cb={int}&AV_WIDTH=[WIDTH]&AV_HEIGHT=[HEIGHT]&AV_SCHAIN={?AV_CCPA=saleRefused}{?AV_GDPR=gdpr}{?AV_CONSENT=gdpr_consent}&logo=false&usevslot=1&vastretry=1",
    asks: "early",
  },
  lifestreet: {
    host: "lifestreet",
    path: "/gate/dynamic/slot",
    baseParam: "main_lifestreet_url",
    tag: "{slot_id}?adkey={adkey}&ad_size={ad_size_width}x{ad_size_height}{?__gdpr=gdpr}{?__consent=gdpr_consent}",
    params: { ad_size_width: "640", ad_size_height: "400" },
    asks: "early",
    closesLate: "first",
    resumeAfterClick: 0,
  },
  netlink: {
    host: "gam",
    tag: `/gampad/ads?iu={iu}&description_url={origin}{?tfcd=childDirected}&url={origin}&sz=300x250%7C400x1086%7C480x640%7C400x300%7C480x360%7C640x480%7C1024x768${OUTPUT}{int}&cust_params=game%3D{game}&npa={npa}${REFUSAL}`,
    asks: "early",
  },
  marsmedia: {
    host: "gam",
    tag: `/gampad/ads?iu={iu}&description_url={plainOrigin}{?tfcd=childDirected}&npa={npa}&sz=640x480${OUTPUT}{int}`,
    params: { iu: "" },
    asks: "early",
    closesLate: "first",
  },
  velismedia: {
    host: "gam",
    tag: `/gampad/ads?iu={iu}&description_url={origin}%2F{?tfcd=childDirected}&npa={npa}&sz=1x1%7C300x250%7C300x600%7C320x480%7C400x300%7C640x360%7C640x480%7C800x600${OUTPUT}[SECONDS]&cust_params=game%3D{game}`,
    asks: "early",
    closesLate: "first",
  },
  harrenmedia: {
    host: "gam",
    tag: `/gampad/ads?correlator={int}&iu={iu}&env=vp&gdfp_req=1&output=xml_vast2&sz={sizes}&description_url={origin}{?tfcd=childDirected}&vpmute=0&vpa=0&vad_format=linear&url={origin}&vpos={vpos}&unviewed_position_start=1&cust_params=game%3D{game}&npa={npa}${REFUSAL}`,
    params: {
      vpos: "preroll",
      midroll_vpos: "midroll&videoad_start_delay=0",
      interstitial_vpos: "midroll&videoad_start_delay=0",
    },
    asks: "early",
  },
  harrenmediabanner: {
    host: "gam",
    tag: `/gampad/ads?iu={iu}&description_url={origin}{?tfcd=childDirected}&sz=640x480%7C320x480%7C480x320${OUTPUT}{int}&cust_params=game%3D{game}&npa={npa}${REFUSAL}`,
    asks: "early",
    playsOverlays: true,
  },
  pubnx: { tag: "{vzId}", params: { vzId: "" }, asks: "early", closesLate: "first" },
  adsense: {
    host: "adsense",
    path: "/pagead/ads",
    baseParam: "main_google_url",
    tag: "?ad_type={ad_type}&client={client}&description_url={description_url}&videoad_start_delay={videoad_start_delay}&hl={hl}&max_ad_duration={max_ad_duration}&sdmax={sdmax}&channel={channel}&adsafe={adsafe}&adtest={adtest}",
    params: {
      ad_type: "video",
      description_url: "",
      videoad_start_delay: "0",
      hl: "en",
      max_ad_duration: "30000",
      sdmax: "60000",
      adsafe: "high",
      adtest: "off",
    },
    asks: "late",
    black: true,
  },
  smartadserver: {
    host: "smart",
    tag: "/ac?siteid={siteid}&pgid={pgid}&fmtid=46175&ab={ab}&tgt=&oc=1&out=vast2&ps=1&pb=0&visit=S&vcn=s&vaf=0&tmstp=[SECONDS]&vph=[HEIGHT]&vpw=[WIDTH]&pgdomain={host}{?gdpr_consent}{?gdpr}",
    params: { ab: "1", midroll_ab: "2" },
    asks: "late",
    black: true,
    resumed: RESUMED,
  },
  aol: {
    host: "aol",
    tag: "/a/h/{key}?cb=[RANDOM]{?gdpr}{?gdpr_consent}&pet={pet}&pageUrl={host}&eov=eov",
    variant: {
      setting: "test",
      host: "aolTest",
      tag: "/a/h/{testKey}?cb=[RANDOM]{?pageUrl=testPage}&ctx.pubid={testPublisher}&eov=eov",
    },
    params: {
      pet: "preroll",
      midroll_pet: "midroll",
      interstitial_pet: "interstitial",
    },
    asks: "late",
    black: true,
    closesLate: "always",
    resumeAfterClick: 500,
    resumed: RESUMED,
  },
  pulsepoint: {
    host: "pulsepoint",
    tag: "/TagPublish/getvideo.aspx?cp={key}&ct={id}&cwu={host}&mrnd=[RANDOM]&if=6&cf=Video&vpt=1&vw=[WIDTH]&vh=[HEIGHT]",
    params: { key: "", id: "" },
    asks: "early",
    closesLate: "first",
    black: true,
  },
  adsterra: {
    host: "adsterra",
    tag: "/watch.xml?key={idzone}&custom=%7B%27width%27%3A%27[WIDTH]%27%2C%27height%27%3A%27[HEIGHT]%27%7D&cb=[RANDOM]&vastref={host}",
    asks: "late",
    black: true,
    closesLate: "always",
    resumed: RESUMED,
  },
  exoclick: {
    host: "exoclick",
    tag: "/splash.php?idzone={idzone}",
    asks: "late",
    black: true,
    closesLate: "always",
    resumed: "ad shown succesfully",
  },
  facebookaudiencenetwork: {
    host: "fban",
    path: "/v1/instream/vast.xml",
    baseParam: "base_url",
    tag: "?placementid={placementid}&pageurl={pageurl}",
    params: { placementid: "", pageurl: "" },
    asks: "late",
    black: true,
    closesLate: "always",
    resumed: RESUMED,
  },
  cpmstar_ima: {
    host: "cpmstar",
    tag: "/view.aspx?vast=2&vpaid=1&poolid={poolid}&subpoolid={subpoolid}{?gdpr_consent}{?gdpr}",
    variant: {
      setting: "VAST",
      tag: "/cached/xml/zonevpaid.aspx?w=960&h=540&module=instream&nonlinear=false&zonefile={poolid}&subpoolid={subpoolid}{?gdpr_consent}{?gdpr}",
      nudged: true,
    },
    asks: "late",
    black: true,
    resumed: RESUMED,
  },
};
