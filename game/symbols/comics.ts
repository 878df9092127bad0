import type { LibraryTable } from "./LibraryTable";

/* One library for each comic. */

export const comix01 = {
  name: "comix01",
  id: "__af69eb669099cb6c7cf6ab26264688b0",
  symbols: {
    /** The last frame wins the level. */
    el_comix01: { element: "Mult" },
    /** Shown only with a setting. */
    el_comix01_fr: { element: "Mult" },
  },
} as const satisfies LibraryTable;

export const comix02 = {
  name: "comix02",
  id: "__ca3ca23da6c15b8164a68d04e193e862",
  symbols: {
    /** The last frame wins the level. */
    el_comix02: { element: "Mult", children: ["frames_mc"] },
    /** Shown only with a setting. */
    el_comix02_fr: { element: "Mult", children: ["frames_mc"] },
  },
} as const satisfies LibraryTable;

export const comix03 = {
  name: "comix03",
  id: "__9511bf3e6c5fbc700ba0d18f064ee2aa",
  symbols: {
    /** The last frame wins the level. */
    el_comix03: { element: "Mult" },
    /** Shown only with a setting. */
    el_comix03_fr: { element: "Mult" },
  },
} as const satisfies LibraryTable;

export const comix06 = {
  name: "comix06",
  id: "__87d5d5fbbb58292df663587b7639b916",
  symbols: {
    /** The last frame wins the level. */
    el_comix06: { element: "Mult" },
  },
} as const satisfies LibraryTable;

export const comix_last = {
  name: "comix_last",
  id: "__ea7bf4260c9ec19244708ae77fd05c1a",
  symbols: {
    el_comix_last: { element: "Mult", children: ["in_mc"] },
    "comix_last_fla.credits_30": { scripts: { 361: "stop" } },
  },
} as const satisfies LibraryTable;

export const comix_continued = {
  name: "comix_continued",
  id: "__34ada3210a393441cc34de5f29eaf95b",
  symbols: {
    /** The last frame wins the level. */
    el_comix_continued: { element: "Mult", children: ["frames_mc"] },
    /** Shown only with a setting. */
    el_comix_continued_fr: { element: "Mult", children: ["frames_mc"] },
    "comix_continued_fla.cont_back_out_2": { scripts: { 25: "stop" } },
  },
} as const satisfies LibraryTable;

export const comix01_new = {
  name: "comix01_new",
  id: "__9ef6e61627c4d5af23d8426f106a61d1",
  symbols: {
    el_comix01_new: { element: "Mult", scripts: { 392: "stop" } },
  },
} as const satisfies LibraryTable;

export const comix02_new = {
  name: "comix02_new",
  id: "__42b61b83241a16715117a1f8fda0202d",
  symbols: {
    el_comix02_new: { element: "Mult", scripts: { 302: "stop" } },
  },
} as const satisfies LibraryTable;

export const comix03_new = {
  name: "comix03_new",
  id: "__bcd311dd34c94d4d0a45e8177fc36c01",
  symbols: {
    /** The last frame wins the level. */
    el_comix03_new: { element: "Mult" },
  },
} as const satisfies LibraryTable;

export const comix04_new = {
  name: "comix04_new",
  id: "__28cc588c28d9624f615d8d4b0caab044",
  symbols: {
    el_comix04_new: { element: "Mult", scripts: { 391: "stop" } },
  },
} as const satisfies LibraryTable;

export const comix_no = {
  name: "comix_no",
  id: "__b2930054d88c94831c579e5563344fb2",
  symbols: {
    /** The shortest comic. */
    el_comix_no: { element: "Mult", children: ["back_mc"] },
  },
} as const satisfies LibraryTable;
