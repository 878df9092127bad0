/*
 * Reads the tags of one timeline into lists and lookup tables, and later answers questions about
 * characters, labels, sounds and symbols from them. Parsing goes from `parseTagsInit` through
 * repeated calls of `parseTag` to `parseTagsFinalize`; a tag is parsed, appended to `_tags` and
 * then filed by its kind. The tables for characters hold positions in `_tags`, so the order of
 * that list must not change afterwards. A nested timeline points to the one around it through
 * `rootTimelineContainer`, and lookups of characters and linkage names go there. Frames, layers
 * and display objects are made by helper modules, while publishing walks the same tag list to
 * write it out again.
 */
import type { DisplayObject } from "../display/DisplayObject";
import type { DisplayObjectContainer } from "../display/DisplayObjectContainer";
import { Error } from "../kernel/errors/Error";
import { logError } from "../kernel/log";
import type { int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { e2e } from "../kernel/thrown";
import type { ClassObject } from "../kernel/types";
import { is } from "../kernel/typeTests";
import type { ByteArray } from "../language/ByteArray";
import type { BitmapData } from "../render/bitmap/BitmapData";
import type { ApplicationDomain } from "../services/ApplicationDomain";
import { TagType } from "./consts/TagType";
import type { SWFAsset } from "./data/SWFAsset";
import type { SWFButtonRecord } from "./data/SWFButtonRecord";
import type { SWFRawTag } from "./data/SWFRawTag";
import type { SWFSymbol } from "./data/SWFSymbol";
import { SWFEventDispatcher, SWFWarningEvent } from "./events/swfEvents";
import type { FrameLabel } from "./FrameLabel";
import { IDefinitionTag, IDisplayListTag, type ITag } from "./ITag";
import { LinkageList } from "./LinkageList";
import type { SWF } from "./SWF";
import { SWFData } from "./SWFData";
import * as symbols from "./symbolClasses";
import type { Definition } from "./symbolFactory";
import { headedList, LISTS_TIMELINE } from "./Tag";
import { TagBroken } from "./TagBroken";
import { type ISWFTagFactory, tagFactory } from "./tagFactory";
import type { TagImportAssets } from "./tags/file/imports";
import type { TagExportAssets, TagSymbolClass } from "./tags/file/linkage";
import type { TagRemoveObject } from "./tags/placing/displayList";
import type { TagPlaceObject } from "./tags/placing/TagPlaceObject";
import type {
  TagDefineSceneAndFrameLabelData,
  TagFrameLabel,
  TagSetBackgroundColor,
} from "./tags/timeline";
import { ActiveBitmaps } from "./timeline/ActiveBitmaps";
import { buildLayers } from "./timeline/buildLayers";
import { Frame } from "./timeline/Frame";
import type { FrameObject } from "./timeline/FrameObject";
import * as frameTags from "./timeline/frameTags";
import type { Layer } from "./timeline/Layer";
import { Scene } from "./timeline/Scene";
import { SoundStream, type StreamHead } from "./timeline/SoundStream";

/**
 * A timeline with all of its tags: the main one of a file, which also holds the file's characters,
 * or that of a sprite. Players show its frames; nothing changes them once it is parsed.
 */
export class SWFTimelineContainer extends SWFEventDispatcher {
  /** Keeps each record as it stands in the file, so that also unknown tags can be written again. */
  static sKeepRawData = false;
  /**
   * When on, layers are built at the end of parsing; otherwise `_layers` stays empty until
   * `buildLayers` is called.
   */
  static sAutobuildLayers = false;
  /**
   * When off, stream heads and blocks stay in the tag list, but parsing makes no `SoundStream`
   * from them.
   */
  static sExtractSoundStream = true;
  /**
   * This flag and the three others that start with `sDecode` decide only whether tags are also
   * collected in the lists below. With this one off, an image is still parsed and found by its id,
   * but it gets no shared JPEG tables, since those are handed out over `_tagsImageData`.
   */
  static sDecodeImageData = true;
  static sDecodeSoundData = true;
  static sDecodeImportData = true;
  static sDecodeVideoFrames = true;

  /** The SWF file to which the timeline belongs. */
  root: SWF | null = null;
  /** Of a registered file. */
  uid: int | undefined = undefined;
  bytes: SWFData | null = null;
  _version: int = 0;
  /** Holds the characters that stand on this timeline. */
  rootTimelineContainer: SWFTimelineContainer = this;
  _tagFactory: ISWFTagFactory = tagFactory.current;
  /** The last call of `parseTag` found no more data. */
  eof = false;

  /** All tags in the order of the file, the one that ends the timeline included. */
  _tags: ITag[] = [];
  /**
   * Runs parallel to `_tags`: the record at an index belongs to the tag at the same index. This
   * holds only if `sKeepRawData` does not change while a timeline is parsed. Empty when records
   * are not kept.
   */
  _tagsRaw: SWFRawTag[] = [];
  _tagsImageData: IDefinitionTag[] = [];
  _tagsSoundData: IDefinitionTag[] = [];
  _tagsImportAssets: TagImportAssets[] = [];
  /** By stream and frame. */
  _tagsVideoFrame = new Map<uint, ITag[]>();
  /**
   * Filled from export tags, and `_symbols` from symbol class tags. Lookups read the lists of
   * `rootTimelineContainer`, not those of a nested timeline.
   */
  readonly _assets = new LinkageList<SWFAsset>();
  readonly _symbols = new LinkageList<SWFSymbol>();
  /** Where in the tag list a character, the sounds of a button or a scaling grid is defined. */
  _dictionary = new Map<uint, int>();
  _buttonSound = new Map<uint, int>();
  _scalingGrids = new Map<uint, int>();
  jpegTablesTag: ITag | null = null;
  backgroundColor: uint = 0xffffff;

  _scenes: Scene[] = [];
  _frames: Frame[] = [];
  _layers: Layer[] = [];
  /** The frame that is being built. */
  currentFrame = new Frame();
  /** Characters removed in it, by depth. */
  removedObjects = new Map<uint, uint>();
  /** By number of the frame, from 0. */
  frameLabels = new Map<uint, string[]>();
  /** Frames by label, counted from 1. */
  frameIndexes = new Map<string, uint>();
  currentLabels: readonly FrameLabel[] | null = null;
  hasSoundStream = false;
  /**
   * Made when a stream head arrives, and dropped again at the end of parsing if no sound data
   * followed.
   */
  _soundStream: SoundStream | null = null;

  _domainClass: typeof ApplicationDomain | null = null;
  /** The number of a sprite's own tag. */
  private _indexRoot: uint = 0;
  /** Where the record of this timeline ends in the data. */
  private _end: uint = 0;
  /** How far all tags together have read beyond their records. */
  private _excess: uint = 0;
  private readonly _bitmaps = new Set<BitmapData>();
  private readonly _activeBitmaps = new ActiveBitmaps();

  static {
    register(SWFTimelineContainer, "zovir.__native.format.swf::SWFTimelineContainer", {
      plain: true,
    });
  }

  // Parsing

  /** Reads up to the end tag, and never beyond `end`. */
  parseTags(data: SWFData, version: int, end: uint = data.length): void {
    this.parseTagsInit(data, version, end);
    for (;;) {
      const tag = this.parseTag(data);
      if (tag === null || tag.type === TagType.End) break;
      // Set after the tag has parsed itself, so its own `parse` cannot count on this assignment.
      // The end tag leaves the loop before it, although it is already in `_tags`.
      tag.root = data.root;
    }
    this.parseTagsFinalize();
  }

  /**
   * Must run before the first `parseTag`: `_end` starts at 0, so without it any position would
   * count as the end of the data. A caller that reads tag by tag calls this, then `parseTag` until
   * the end tag or null, then `parseTagsFinalize`.
   */
  parseTagsInit(data: SWFData, version: int, end: uint = data.length): void {
    this.bytes = data;
    this._version = version;
    this._end = end;
    this._excess = 0;
    this._tags = [];
    this._tagsRaw = [];
    this._tagsImageData = [];
    this._tagsSoundData = [];
    this._tagsImportAssets = [];
    this._tagsVideoFrame = new Map();
    this._dictionary = new Map();
    this._buttonSound = new Map();
    this._scalingGrids = new Map();
    this._frames = [];
    this._layers = [];
    this.currentFrame = new Frame();
    this.removedObjects = new Map();
    this.frameLabels = new Map();
    this.frameIndexes = new Map();
    this.hasSoundStream = false;
    this._bitmaps.clear();
  }

  /** The next tag, which is filed; null at the end of the data. */
  parseTag(data: SWFData, async = false): ITag | null {
    const start = data.position;
    // The limit is the end of this timeline's record, not of the whole data, so a sprite without
    // an end tag stops here too instead of reading on into the tags that follow it.
    this.eof = start >= this._end;
    if (this.eof) {
      warn("end of file encountered, no end tag.");
      return null;
    }
    const raw = SWFTimelineContainer.sKeepRawData ? data.readRawTag() : null;
    // A kept record has already read the header, so that one is used again; otherwise the header
    // is read here.
    const header = raw?.header ?? data.readTagHeader();
    const tag = this._tagFactory.create(header.type, header.contentLength);
    this._parseContent(tag, data, header.contentLength, async);
    // The tag joins the list before it is filed, because the filing methods store this index and
    // `addSoundStream` derives it from the length of the list. A tag whose parsing throws never
    // gets here.
    const index = this._tags.push(tag) - 1;
    if (raw) this._tagsRaw.push(raw);
    this._fileTag(tag, index);

    // The length in the header decides where the next tag starts, not how far this one has read.
    // With a start of 100 and a `tagLength` of 22 the next tag starts at 122; a tag that stopped
    // at 125 has an excess of 3, one that stopped at 120 has -2. In both cases the position is set
    // to 122.
    const end = start + header.tagLength;
    if (data.position === end) return tag;
    const isAccepted = this._reportExcess(tag, index, start, data.position - end);
    data.position = end;
    // Only the caller sees the `TagBroken`; the tag itself remains in `_tags` and in the tables
    // where it was filed.
    return isAccepted ? tag : new TagBroken(tag);
  }

  /**
   * Does the work that needs the complete tag list: layers need all frames, and images may have
   * been collected before or after the tables they share.
   */
  parseTagsFinalize(): void {
    if (this._soundStream?.data.length === 0) this._soundStream = null;
    if (SWFTimelineContainer.sAutobuildLayers) this.buildLayers();
    this.linkJpegTablesTag();
    SWFData.release();
  }

  /** Images of the first version share their tables. */
  linkJpegTablesTag(): void {
    if (this.jpegTablesTag === null) return;
    for (const tag of this._tagsImageData) {
      if ("jpegTablesTag" in tag) tag.jpegTablesTag = this.jpegTablesTag;
    }
  }

  /**
   * Types without an entry in `effects` change nothing here and are merely kept in `_tags`.
   */
  processTag(tag: ITag, _index: int): void {
    effects[tag.type]?.(this, tag);
  }

  /**
   * Sounds of a button and scaling grids refer to a character that has its own definition, so they
   * return early and leave its entry alone. If button 5 is at index 10 and its grid at index 12,
   * `_dictionary` gives 10 for 5 and `_scalingGrids` gives 12. When an id is defined twice, the
   * later tag wins.
   */
  processDefinitionTag(tag: IDefinitionTag, index: int): void {
    const { type, characterId = 0 } = tag;
    if (type === TagType.DefineButtonSound) {
      this._buttonSound.set((tag as unknown as { buttonId: uint }).buttonId, index);
      return;
    }
    if (type === TagType.DefineScalingGrid) {
      this._scalingGrids.set(characterId, index);
      return;
    }
    // The id is also noted in the frame being built, so a frame knows which characters are first
    // defined in it. Id 0 is left out because it stands for the file itself.
    if (characterId > 0) {
      this._dictionary.set(characterId, index);
      this.currentFrame.characters ??= [];
      this.currentFrame.characters.push(characterId);
    }
    if (IMAGES.has(type)) {
      if (SWFTimelineContainer.sDecodeImageData) this._tagsImageData.push(tag);
    } else if (type === TagType.DefineSound) {
      if (SWFTimelineContainer.sDecodeSoundData) this._tagsSoundData.push(tag);
    }
  }

  processDisplayListTag(tag: ITag, index: int): void {
    frameTags.processDisplayListTag(this, tag, index);
  }

  placeObject(index: int, tag: TagPlaceObject): void {
    frameTags.placeObject(this, index, tag);
  }

  removeObject(tag: TagRemoveObject): void {
    frameTags.removeObject(this, tag);
  }

  processSoundStreamTag(tag: ITag, _index: int): void {
    if (tag.type !== TagType.SoundStreamBlock) {
      this._soundStream = SoundStream.fromHead(tag as unknown as StreamHead);
      return;
    }
    const stream = this._soundStream;
    // A block that comes before any head has no stream to join and is skipped.
    if (stream === null) return;
    // The stream starts at the frame of its first block, which can be later than the frame of the
    // head.
    if (!this.hasSoundStream) {
      this.hasSoundStream = true;
      stream.startFrame = this.currentFrame.frameNumber;
    }
    stream.addBlock((tag as unknown as { soundData: ByteArray }).soundData);
  }

  /**
   * Looks up each character to tell morph shapes from others; an unknown id counts as type 0,
   * which is no morph shape. The lookup can make a sprite read a timeline that was left for later.
   */
  buildLayers(): void {
    this._layers = buildLayers(this._frames, (id) =>
      MORPHS.has((this.getDefinitionTag(id) as ITag | null)?.type ?? 0),
    );
  }

  // Looking things up

  /** The file itself is its character 0. A sprite that comes from here has read its timeline. */
  getDefinitionTag(characterId: uint): Definition | null {
    const root = this.rootTimelineContainer;
    const index = root._dictionary.get(characterId);
    // Ids above 0 are the only ones entered in the dictionary, so 0 always ends here and gives the
    // root, while an unknown id gives null.
    if (index === undefined) return characterId === 0 ? root : null;
    const tag = root._tags[index] as Definition;
    return tag instanceof SWFTimelineContainer ? tag.__read() : tag;
  }

  /** Reads a timeline that was left for later. */
  __read(): this {
    return this;
  }

  getButtonSound(buttonId: uint): ITag | null {
    const root = this.rootTimelineContainer;
    // An id without an entry becomes index -1, which no array element has, so the result is null.
    // `getScalingGrid` works the same way.
    return root._tags[root._buttonSound.get(buttonId) ?? -1] ?? null;
  }

  getScalingGrid(characterId: uint): ITag | null {
    const root = this.rootTimelineContainer;
    return root._tags[root._scalingGrids.get(characterId) ?? -1] ?? null;
  }

  getSWFAsset(key: string | uint): SWFAsset | null {
    return this.rootTimelineContainer._assets.find(key);
  }

  getSWFSymbol(key: string | uint): SWFSymbol | null {
    return this.rootTimelineContainer._symbols.find(key);
  }

  /** By frame of the video. */
  getVideoFrames(streamId: uint): readonly ITag[] | null {
    // Reads this timeline's own map, unlike the character lookups. Numbers that had no tag are
    // holes in the array, so an entry can be undefined.
    return this._tagsVideoFrame.get(streamId) ?? null;
  }

  /**
   * The list is made at the first call and the same one is returned afterwards, so ask for it only
   * once the labels have been parsed.
   */
  getCurrentLabels(): readonly FrameLabel[] {
    this.currentLabels ??= frameTags.listLabels(this.frameIndexes);
    return this.currentLabels;
  }

  getHash(): string | null {
    return this.bytes?.hash ?? null;
  }

  /**
   * The hash is stored with the data, so before `parseTagsInit` has set `bytes` this does nothing
   * and `getHash` gives null.
   */
  setHash(hash: string): void {
    if (this.bytes) this.bytes.hash = hash;
  }

  // Display objects of the characters

  getDisplayObjectConstructor(
    characterId: uint,
    fieldType: string | null = null,
  ): ClassObject<DisplayObject> | null {
    return symbols.classOf(this, characterId, fieldType);
  }

  displayObjectConstructorByTag(tag: Definition | null): ClassObject<DisplayObject> | null {
    return symbols.classByTag(tag);
  }

  getFieldType(
    parent: DisplayObjectContainer | null,
    frameObject: FrameObject | null,
  ): string | null {
    return symbols.fieldTypeOf(this, parent, frameObject);
  }

  /** Null for a character that cannot be shown. */
  newDisplayObject(
    characterId: uint,
    parent: DisplayObjectContainer | null = null,
    index: int = 0,
    frameObject: FrameObject | null = null,
  ): DisplayObject | null {
    return symbols.create(this, characterId, parent, index, frameObject);
  }

  newDisplayObjectButtonRecord(
    characterId: uint,
    parent: DisplayObjectContainer,
    index: int,
    button: DisplayObject,
    record: SWFButtonRecord,
  ): DisplayObject | null {
    return symbols.createInButton(this, characterId, parent, index, button, record);
  }

  getDisplayObjectConstructorPublicAPI(
    characterId: uint,
    fieldType: string | null = null,
  ): ClassObject<DisplayObject> | null {
    return symbols.publicClassOf(this, characterId, fieldType);
  }

  /**
   * Finds only names from symbol class tags, not exported assets, and gives null for an unknown
   * name.
   */
  createSymbol(name: string): DisplayObject | null {
    const symbol = this.getSWFSymbol(name);
    return symbol && this.newDisplayObject(symbol.tagId);
  }

  getOwnSymbolNames(): string[] {
    return this.rootTimelineContainer._symbols.entries.map(({ name }) => name);
  }

  /** Looks also into the files that this one imports. */
  getSWFClass(name: string): unknown {
    return symbols.findDefinition(this, name);
  }

  /** The class of the file's own application domain, where the file brings one. */
  getDomainClass(): typeof ApplicationDomain | null {
    // Only a class that was found is kept; after a null the next call searches again.
    this._domainClass ??= symbols.domainClassOf(this);
    return this._domainClass;
  }

  // Bitmaps, whose textures are given back while nothing shows them

  __addBitmapData(bitmap: BitmapData, tag: IDefinitionTag): void {
    if (this._tagsImageData.includes(tag)) this._bitmaps.add(bitmap);
  }

  __addActiveBitmapData(bitmap: BitmapData): void {
    this._activeBitmaps.add(bitmap);
  }

  __gc(frame: int, idleFrames: int): void {
    this._activeBitmaps.release(frame, idleFrames);
  }

  // Writing

  publishTags(data: SWFData, version: int): void {
    for (const [index, tag] of this._tags.entries()) {
      // Without a kept record the tag gets null, and a failure to write it then ends the
      // publishing.
      this.publishTag(data, tag, this._tagsRaw[index] ?? null, version);
    }
  }

  /** A tag that cannot write itself is copied from the file, where its record was kept. */
  publishTag(data: SWFData, tag: ITag, raw: SWFRawTag | null, version: int): void {
    const start = data.position;
    try {
      tag.publish(data, version);
    } catch (thrown) {
      const { message } = e2e(thrown);
      warn(`publish error: ${message} (tag: ${tag.name})`);
      if (raw === null) {
        logError("FATAL: publish error: No raw tag fallback");
        throw new Error(`The tag ${tag.name} (${tag.type}) cannot be written: ${message}`);
      }
      // Cuts off what the failed tag had already written, or its partial bytes would stand before
      // the copied record. If writing began at 300 and failed at 312, the data is shortened to 300
      // and the copy starts there. When there is no record to copy, the error is thrown before
      // this and the partial bytes stay.
      data.length = start;
      data.position = start;
      raw.publish(data);
    }
  }

  /**
   * Headings are indented by 2 more than `indent` and items by 4 more. Tags are listed whenever
   * there are some; scenes, frames and layers only when `flags` contains `LISTS_TIMELINE`.
   */
  override toString(indent: uint = 0, flags: uint = 0): string {
    const line = `\n${" ".repeat(indent + 2)}`;
    const list = (heading: string, items: readonly { toString(indent: uint): string }[]) =>
      `${line}${heading}:${items.map((item) => `\n${item.toString(indent + 4)}`).join("")}`;
    let text = "";
    if (this._tags.length > 0) {
      const tags = this._tags.map((tag) => `\n${tag.toString(indent + 4, flags)}`);
      text += `${line}Tags:${tags.join("")}`;
    }
    if (!(flags & LISTS_TIMELINE)) return text;
    text += list("Scenes", this._scenes) + list("Frames", this._frames);
    if (this._layers.length === 0) return text;
    const layers = this._layers.map((layer) => layer.toString(indent + 4));
    return text + headedList("Layers", layers, indent);
  }

  private _parseContent(tag: ITag, data: SWFData, length: uint, async: boolean): void {
    let room = length;
    if (tag instanceof SWFTimelineContainer) {
      // These must be set before the nested timeline parses: it creates its tags with the same
      // factory, and its limits and lookups depend on the timeline around it. `_indexRoot` is the
      // index this tag will get, as it is not yet in the list.
      tag._tagFactory = this._tagFactory;
      tag.rootTimelineContainer = this;
      tag._indexRoot = this._tags.length;
    }
    // Inside a sprite no record may claim what follows the sprite, or a small file reads for hours.
    if (this !== this.rootTimelineContainer) {
      // If the sprite ends at 500 and the position is 480, a tag that claims 60 bytes gets 20.
      // When the position is already past the end, the room is 0 rather than negative.
      room = Math.max(0, Math.min(length, this._end - data.position));
    }
    try {
      tag.parse(data, room, this._version, async);
    } catch (thrown) {
      const error = e2e(thrown);
      const index = this._tags.length;
      warn(`parse error: ${error.message}, Tag: ${tag.name}, Index: ${index}`);
      // Thrown on after the warning, so an error inside a sprite is reported once for each
      // timeline around it, the innermost first, and ends the parsing of them all.
      throw error;
    }
  }

  /**
   * The display list is tested first, so a tag that matched both kinds would be filed only as a
   * display list tag.
   */
  private _fileTag(tag: ITag, index: int): void {
    if (is(tag, IDisplayListTag)) this.processDisplayListTag(tag, index);
    else if (is(tag, IDefinitionTag)) this.processDefinitionTag(tag, index);
    else this.processTag(tag, index);
  }

  /** Answers false when a listener refuses the tag. */
  private _reportExcess(tag: ITag, index: int, start: uint, excess: int): boolean {
    const isNested = this.rootTimelineContainer !== this;
    const indexRoot = this._indexRoot;
    const suffix = isNested ? `, IndexRoot: ${indexRoot}` : "";
    warn(`excess bytes: ${excess}, Tag: ${tag.name}, Index: ${index}${suffix}`);
    if (excess > 0) this._countExcess(excess);
    const { OVERFLOW, UNDERFLOW } = SWFWarningEvent;
    // The size is given without its sign, as the type of the event already tells the direction.
    // `indexRoot` is added only for nested timelines, where `index` alone would not say which
    // sprite is meant.
    const data = { pos: start, bytes: Math.abs(excess), ...(isNested && { indexRoot }) };
    const type = excess > 0 ? OVERFLOW : UNDERFLOW;
    return this.dispatchEvent(new SWFWarningEvent(type, index, data, false, true));
  }

  /** Gives up on files whose tags read the same bytes over and over. */
  private _countExcess(excess: uint): void {
    // Climbs to the outermost timeline, which is its own root, so overflows in all sprites add up
    // in one sum. In a file that ends at 1000, overflows of 600 and 500 make 1100 and stop the
    // parsing. Tags that read too little do not count.
    let file: SWFTimelineContainer = this;
    while (file.rootTimelineContainer !== file) file = file.rootTimelineContainer;
    file._excess += excess;
    if (file._excess > file._end) throw new Error("The tags of the file overlap.");
  }
}

/**
 * Tags that define an image under an id of its own. `JPEGTables` is not among them, since it holds
 * only data that images share and is handled in `effects`.
 */
const IMAGES: ReadonlySet<uint> = new Set([
  TagType.DefineBits,
  TagType.DefineBitsJPEG2,
  TagType.DefineBitsJPEG3,
  TagType.DefineBitsJPEG4,
  TagType.DefineBitsLossless,
  TagType.DefineBitsLossless2,
]);
/**
 * The types that `buildLayers` treats as morph shapes.
 */
const MORPHS: ReadonlySet<uint> = new Set([TagType.DefineMorphShape, TagType.DefineMorphShape2]);

interface VideoFrame extends ITag {
  readonly streamId: uint;
  readonly frameNum: uint;
}

/** What tags that neither define nor place anything do to the timeline on which they stand. */
const effects: Readonly<Record<uint, (to: SWFTimelineContainer, tag: ITag) => void>> = {
  [TagType.FrameLabel]: (to, tag) => frameTags.addLabel(to, (tag as TagFrameLabel).frameName ?? ""),
  [TagType.DefineSceneAndFrameLabelData]: (to, tag) => {
    for (const { offset, name } of (tag as TagDefineSceneAndFrameLabelData).scenes) {
      to._scenes.push(new Scene(offset, name));
    }
  },
  [TagType.SetBackgroundColor]: (to, tag) => {
    // The shift turns a signed value into an unsigned one: -1 becomes 0xffffffff, while values
    // that are already unsigned stay as they are.
    to.backgroundColor = (tag as TagSetBackgroundColor).color >>> 0;
  },
  [TagType.JPEGTables]: (to, tag) => {
    to.jpegTablesTag = tag;
  },
  [TagType.SymbolClass]: (to, tag) => {
    // A timeline can have several such tags; their symbols are added to the same list.
    for (const symbol of (tag as TagSymbolClass).symbols) to._symbols.add(symbol.tagId, symbol);
  },
  [TagType.ExportAssets]: (to, tag) => {
    for (const asset of (tag as TagExportAssets).assets) to._assets.add(asset.characterId, asset);
  },
  [TagType.ImportAssets]: addImport,
  [TagType.ImportAssets2]: addImport,
  // The list is made with the first sound, so a frame without sounds has none. The same goes for
  // `soundClasses`.
  [TagType.StartSound]: ({ currentFrame }, tag) => {
    currentFrame.sounds ??= [];
    currentFrame.sounds.push(tag);
  },
  [TagType.StartSound2]: ({ currentFrame }, tag) => {
    currentFrame.soundClasses ??= [];
    currentFrame.soundClasses.push(tag);
  },
  [TagType.SoundStreamHead]: addSoundStream,
  [TagType.SoundStreamHead2]: addSoundStream,
  [TagType.SoundStreamBlock]: addSoundStream,
  [TagType.VideoFrame]: (to, tag) => {
    if (!SWFTimelineContainer.sDecodeVideoFrames) return;
    const { streamId, frameNum } = tag as VideoFrame;
    const frames = to._tagsVideoFrame.get(streamId) ?? [];
    // Stored by number rather than appended, so tags may come in any order, and a second tag for
    // the same number replaces the first. Frames 0 and 3 alone give an array of length 4 with two
    // holes.
    frames[frameNum] = tag;
    to._tagsVideoFrame.set(streamId, frames);
  },
};

/**
 * Only notes the tag; nothing is loaded here.
 */
function addImport(to: SWFTimelineContainer, tag: ITag): void {
  if (SWFTimelineContainer.sDecodeImportData) to._tagsImportAssets.push(tag as TagImportAssets);
}

/**
 * Counts on the tag being the last in `_tags`, which holds because `parseTag` appends it just
 * before filing it.
 */
function addSoundStream(to: SWFTimelineContainer, tag: ITag): void {
  if (SWFTimelineContainer.sExtractSoundStream) to.processSoundStreamTag(tag, to._tags.length - 1);
}

function warn(text: string): void {
  logError(`WARNING: ${text}`, "orange", "white");
}
