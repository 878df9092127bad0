import { Core, type CoreExports } from "../../kernel/native/core";
import { loadCore } from "../../kernel/native/loadCore";
import { ModuleCPP } from "../../kernel/native/ModuleCPP";
import { isWebAssemblyUsable } from "../../kernel/system/webAssembly";
import { CPPVideoDecoderFFmpeg } from "./CPPVideoDecoderFFmpeg";

/** What the module for videos exports besides. */
export interface VideoExports extends CoreExports {
  /** Answers the decoder's address, or 0. */
  video_open(codecId: number): number;
  video_close(decoder: number): number;
  video_decode(decoder: number, frame: number, size: number): number;
  video_picture(decoder: number, to: number, row: number, width: number, height: number): number;
}

let started: Promise<void> | undefined;

/**
 * Loads the module that decodes videos; `ModuleCPP` has its decoder from then on. After a failure the
 * next call tries again.
 */
export function startVideo(): Promise<void> {
  started ??= start().catch((reason) => {
    started = undefined;
    throw reason;
  });
  return started;
}

async function start(): Promise<void> {
  let core: Core<VideoExports>;
  const create = await loadCore<VideoExports>("video", isWebAssemblyUsable());
  core = await Core.start(create, (size) => core.grow(size));
  ModuleCPP.CPPVideoDecoderFFmpeg = CPPVideoDecoderFFmpeg.bind(null, core);
}
