import type { SponsorBranding } from "../settings";
import { symbolClass } from "../symbols/create";

/** Films stand in the middle; presses on them are their own affair. */
const FILM = { autoPlayIntro: true, introX: 325, introY: 250, skipIntroClicks: 1 } as const;
/** As wide in the menu as there is room for it, smaller in corners of the map and the credits. */
const LOGO = {
  logoPreX: 325,
  logoPreY: 205,
  logoBigS: 0.38,
  logoSmallS: 0.3,
  logoSmallDX: 60,
  logoSmallDY: 22,
  logoDownDx: -60,
  logoDownDy: -40,
} as const;

/** Editions to look at, and to begin a new one with: they have all but the publishers' addresses. */
export const editions: Readonly<Record<string, SponsorBranding | null>> = {
  /** Without a record it is the portal's. */
  brannoc: null,
  fostik: { sponsor: "fostik", lang: ["en", "fr"], logo: symbolClass("logoFostik"), ...LOGO },
  jubo: {
    sponsor: "jubo",
    lang: ["en", "fr"],
    loadingLogoFrom: "logo.png",
    logo: symbolClass("logoFostik"),
    ...LOGO,
  },
  lurevale: {
    sponsor: "LV",
    intro: symbolClass("LurevaleGamesStinger_anim"),
    logo: symbolClass("mc_LVlogo"),
    ...FILM,
    ...LOGO,
  },
  sumbrel: { sponsor: "sumbrelgames", intro: symbolClass("sumbrelgames_intro"), ...FILM },
  trusk: {
    sponsor: "trusk",
    logoPreMc: symbolClass("truskBig"),
    logo: symbolClass("truskLogo"),
    ...LOGO,
  },
  vimbo: {
    sponsor: "vimbo",
    intro: symbolClass("vimbbo_intro"),
    logo: symbolClass("mc_vimboLogo"),
    ...FILM,
    ...LOGO,
  },
  pelbo: { sponsor: "pelbo", intro: symbolClass("ad_pelbo_main"), ...FILM },
  pratvo: { sponsor: "pratvo", logo: symbolClass("pratvo_logo_obj"), ...LOGO },
  kelvane: { sponsor: "kelvane", intro: symbolClass("kelvane_intro"), ...FILM },
  dranek: { sponsor: "dranek", intro: symbolClass("dranek_intro"), ...FILM },
};
