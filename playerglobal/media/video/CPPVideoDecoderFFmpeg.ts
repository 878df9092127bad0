import { ASMMemOwner } from "../../kernel/native/ASMMemOwner";
import type { NativeVideoDecoder } from "../../kernel/native/contract";
import { type Core, FAILED, HEIGHT, WIDTH } from "../../kernel/native/core";
import { ModuleCPP } from "../../kernel/native/ModuleCPP";
import { VideoCodecID } from "../../swf/consts/media";
import { readVideoFile, type VideoFile } from "./readVideoFile";
import type { VideoExports } from "./startVideo";
import { VideoDecoder } from "./VideoDecoder";

/** The codec reads a little ahead. */
const PADDING = 64;
/** Frames with alpha begin with the length of their colours. */
const ALPHA_HEADER = 3;
const DELTA_FRAME = 0x80;

/**
 * Decodes the frames of one stream. It works in a module of its own, with a memory of its own: frames
 * come from the codec module's heap, and pictures go there.
 */
export class CPPVideoDecoderFFmpeg implements NativeVideoDecoder {
  userCodecID = 0;
  width = 0;
  height = 0;
  fps = 0;
  keyFrame = 0;
  private readonly _core: Core<VideoExports>;
  /** Address of the module's decoder; 0 while there is none. */
  private _decoder = 0;
  private _frame = 0;
  private _frameSize = 0;
  private _file: VideoFile | null = null;
  private _fileAddress = 0;
  private _nextInFile = 0;

  constructor(core: Core<VideoExports>) {
    this._core = core;
  }

  initWithData(codecId: number): number {
    this.delete();
    const { exports } = this._core;
    this._decoder = Math.max(0, this._core.call(exports.video_open, codecId));
    if (this._decoder === 0) return VideoDecoder.__UNKNOWN_ERROR;
    this.userCodecID = codecId;
    return 0;
  }

  /** The file must stay where it is until `delete`. */
  initWithFile(address: number, length: number): number {
    const file = readVideoFile(ModuleCPP.HEAPU8.subarray(address, address + length));
    if (file === null) return VideoDecoder.__PARSE_FILE_ERROR;
    const state = this.initWithData(file.codecId);
    if (state < 0) return state;
    this.fps = file.fps;
    this._file = file;
    this._fileAddress = address;
    this._nextInFile = 0;
    return 0;
  }

  /** Negative also after the last frame. */
  pushFrameFromFile(): number {
    const frame = this._file?.frames[this._nextInFile];
    if (frame === undefined) return VideoDecoder.__PUSH_FRAME_ERROR;
    this._nextInFile++;
    return this.pushFrameFromData(this._fileAddress + frame.at, frame.size);
  }

  /** The frame must stay where it is until `popFrame`. */
  pushFrameFromData(address: number, length: number): number {
    const header = this.userCodecID === VideoCodecID.VP6ALPHA ? ALPHA_HEADER : 0;
    if (this._decoder === 0 || length <= header) return VideoDecoder.__PUSH_FRAME_ERROR;
    this._frame = address;
    this._frameSize = length;
    this.keyFrame = (ModuleCPP.HEAPU8[address + header] & DELTA_FRAME) === 0 ? 1 : 0;
    return 0;
  }

  popFrame(): void {
    this._frameSize = 0;
  }

  decodeFrame(): number {
    const { _core: core, _frame: frame, _frameSize: size } = this;
    if (this._decoder === 0 || size === 0) return VideoDecoder.__DECODE_FRAME_ERROR;
    const copy = this._take(size + PADDING);
    if (copy === 0) return VideoDecoder.__DECODE_FRAME_ERROR;
    core.HEAPU8.set(ModuleCPP.HEAPU8.subarray(frame, frame + size), copy);
    core.HEAPU8.fill(0, copy + size, copy + size + PADDING);
    const state = core.call(core.exports.video_decode, this._decoder, copy, size);
    core.exports.release(copy);
    // A codec that broke off may hold memory that is no longer its own.
    if (state === FAILED) this._decoder = 0;
    if (state !== 0) return VideoDecoder.__DECODE_FRAME_ERROR;
    this.width = core.answer(WIDTH) - (this._file?.hiddenColumns ?? 0);
    this.height = core.answer(HEIGHT) - (this._file?.hiddenRows ?? 0);
    return 0;
  }

  /** What does not fit into the buffer is left out. */
  receiveFrame(address: number, size: number, stride: number): number {
    const { _core: core } = this;
    const width = Math.min(this.width, Math.floor(stride / 4));
    const height = Math.min(this.height, Math.floor(size / stride));
    const picture = this._decoder === 0 ? 0 : this._take(stride * height);
    if (picture === 0) return VideoDecoder.__GET_FRAME_ERROR;
    const { video_picture } = core.exports;
    const state = core.call(video_picture, this._decoder, picture, stride, width, height);
    ModuleCPP.HEAPU8.set(core.HEAPU8.subarray(picture, picture + stride * height), address);
    core.exports.release(picture);
    return state === 0 ? 0 : VideoDecoder.__GET_FRAME_ERROR;
  }

  delete(): void {
    if (this._decoder !== 0) this._core.call(this._core.exports.video_close, this._decoder);
    this._decoder = 0;
    this._file = null;
  }

  private _take(size: number): number {
    return this._core.exports.take(size, ASMMemOwner.OWNER_VIDEO) >>> 0;
  }
}
