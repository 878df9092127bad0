import type { WebGLContext2D } from "../render/WebGLContext2D";

/** What a stage is made from: main class, width, height, page variables, parameters. */
export type StageArguments = readonly [
  main: unknown,
  width: unknown,
  height: unknown,
  variables: unknown,
  params: StageParams,
];

export interface StageParams {
  /** An element or its id. */
  readonly parent?: unknown;
  /** Address that relative ones are resolved against. */
  readonly base?: unknown;
  readonly width?: unknown;
  readonly height?: unknown;
  readonly autoSize?: number;
  readonly panel?: { readonly align: string; readonly buttons: readonly string[] };
  readonly stats?: { readonly align: string };
  readonly mobile?: { readonly orientation: string; readonly maximize: boolean };
}

/** The steps of start-up that upper rooms carry out. While a part is null, its step is left out. */
export const parts = {
  createContext: null as ((canvas: HTMLCanvasElement) => WebGLContext2D) | null,
  /** Makes live objects of the fonts and files that the first screens need. */
  constructAssets: null as (() => Promise<void>) | null,
  createStage: null as ((...args: StageArguments) => unknown) | null,
  /** Brings the rest while the program runs. */
  followUp: null as (() => Promise<void>) | null,
  /** Brings the classes that no first picture needs. */
  extras: null as (() => Promise<void>) | null,
};
