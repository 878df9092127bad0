/*
 * Builds an SWF file in memory from pseudo-random shapes, clips and images, then times how long it
 * takes to parse it and to inflate the same bytes. The makers share one random state and one
 * counter of ids, so the order of the fill calls decides what the file holds. After the tags are
 * published, the bytes are copied once and every timed run reads that copy. Each round runs the
 * three tasks in turn, and the shortest time of each is printed as a multiple of inflating.
 */
import { Matrix } from "../playerglobal/display/geometry/Matrix";
import { ByteArray } from "../playerglobal/language/ByteArray";
import { Place } from "../playerglobal/swf/consts/placement";
import { SWFMatrix } from "../playerglobal/swf/data/SWFMatrix";
import type { ITag } from "../playerglobal/swf/ITag";
import { SWF } from "../playerglobal/swf/SWF";
import { SWFData } from "../playerglobal/swf/SWFData";
import { createShape, type PathStep } from "../playerglobal/swf/tags/create/createShape";
import { linearGradient, solidFill, stroke } from "../playerglobal/swf/tags/create/styles";
import { TagEnd, TagShowFrame } from "../playerglobal/swf/tags/placing/displayList";
import "../playerglobal/swf/tags/SWFTagFactory";
import { TagDefineBitsJPEG2 } from "../playerglobal/swf/tags/images/TagDefineBitsJPEG2";
import { TagPlaceObject2 } from "../playerglobal/swf/tags/placing/TagPlaceObject2";
import { TagDefineShape } from "../playerglobal/swf/tags/shapes/TagDefineShape";
import { TagDefineSprite } from "../playerglobal/swf/tags/TagDefineSprite";

/**
 * Reads a library of 5 MB, more than half of it shapes and placements, against the browser's own
 * inflater on the same bytes: loading a packed file takes both.
 */

const MEGABYTE = 2 ** 20;
const SHAPES = 1.5 * MEGABYTE;
const PLACEMENTS = 1.5 * MEGABYTE;
const IMAGES = 2 * MEGABYTE;
const ROUNDS = 25;

let state = 7;
/**
 * A linear congruential generator with a fixed seed, so every run builds the same file. Math.imul
 * keeps the low 32 bits of the product, and the shift drops the lowest 8 bits, which vary least.
 * The result is at least 0 and below 1; the first call gives about 0.7985.
 */
function random(): number {
  state = (Math.imul(state, 1103515245) + 12345) >>> 0;
  return (state >>> 8) / 2 ** 24;
}

/**
 * Shapes, clips and images all draw from this counter, so ids run without gaps from 1 to nextId -
 * 1, which readAll relies on.
 */
let nextId = 1;
const data = new SWFData();
Object.assign(new SWF(), { compressed: false }).__publishHeader(data);

/**
 * The size counts from the present end of the data. Tags are written whole, so the last one may go
 * beyond it.
 */
function fill(size: number, make: () => ITag): void {
  const end = data.length + size;
  while (data.length < end) make().publish(data, 10);
}

/** Blobs of curves, as people draw them. */
function drawing(): ITag {
  const path: PathStep[] = [["move", 50, 0]];
  // Between 8 and 47 edges. Every fourth is straight, the others are curves: 8 edges make 2 lines
  // and 6 curves.
  const edges = 8 + Math.floor(random() * 40);
  for (let i = 1; i <= edges; i++) {
    const angle = (2 * Math.PI * i) / edges;
    const radius = 40 + 20 * random();
    const [x, y] = [radius * Math.cos(angle), radius * Math.sin(angle)];
    path.push(i % 4 === 0 ? ["line", x, y] : ["curve", x * 1.1 + random(), y * 1.1, x, y]);
  }
  const gradient = linearGradient(
    [
      [0, 0xff204060],
      [255, 0xffffffff],
    ],
    new Matrix(0.05, 0, 0, 0.05),
  );
  // Both entries use the same path, once filled and once as an outline. About four shapes in five
  // get a plain colour, the others the gradient.
  return createShape(nextId++, [
    { path, fill: random() < 0.8 ? solidFill(0xff000000 | (random() * 0xffffff)) : gradient },
    { path, line: stroke(1 + random() * 3, 0xff102030) },
  ]);
}

/** Forty frames in which ten limbs move. */
function clip(): ITag {
  const sprite = new TagDefineSprite();
  sprite.characterId = nextId++;
  sprite.frameCount = 40;
  for (let frame = 0; frame < 40; frame++) {
    for (let depth = 1; depth <= 10; depth++) {
      const place = new TagPlaceObject2();
      place.depth = depth;
      // Only the first frame names a character. Later frames leave out that flag and move what
      // already stands at the depth, so their 0 is no reference. A clip has 400 placements, 40
      // frame tags and an end tag.
      place.characterId = frame === 0 ? 1 + Math.floor(random() * 1000) : 0;
      place.flags1 = Place.MATRIX | (frame === 0 ? Place.CHARACTER : Place.MOVE);
      const matrix = new Matrix();
      matrix.rotate(random());
      matrix.translate(random() * 100, random() * 100);
      place.matrix = new SWFMatrix().__copyFrom(matrix);
      sprite._tags.push(place);
    }
    sprite._tags.push(new TagShowFrame());
  }
  sprite._tags.push(new TagEnd());
  return sprite;
}

function image(): ITag {
  // Noise instead of a real picture: deflate can hardly shrink it, much like the data of a JPEG.
  // About 70 of these fill the 2 MB.
  const file = Uint8Array.from({ length: 30_000 }, () => random() * 256);
  return TagDefineBitsJPEG2.create(nextId++, new ByteArray().__fromArrayBuffer(file.buffer));
}

// Shapes go first and so get the lowest ids, from which the clips choose their characters.
fill(SHAPES, drawing);
fill(PLACEMENTS, clip);
fill(IMAGES, image);
new TagShowFrame().publish(data, 10);
new TagEnd().publish(data, 10);
/**
 * The copy gets a buffer of exactly its own length, which matters because parse passes on
 * file.buffer as a whole.
 */
const file = data.__bytes().slice();

function parse(): SWF {
  // A new SWF for each call, so that no run profits from tags an earlier one has read.
  const swf = new SWF();
  const bytes = new SWFData().__fromArrayBuffer(file.buffer);
  bytes.root = swf;
  swf.parse(bytes);
  return swf;
}

/** Shapes and clips are read when they are first needed; here all of them are. */
function readAll(): void {
  const swf = parse();
  for (let id = 1; id < nextId; id++) {
    const tag = swf.getDefinitionTag(id);
    if (tag instanceof TagDefineShape) tag._readShapes();
  }
}

const times = new Map<string, number>();
async function time(name: string, run: () => unknown): Promise<void> {
  const start = performance.now();
  await run();
  // The shortest time counts, as it holds the least disturbance. The map keeps the order of first
  // insertion, so the results print in the order of the first round.
  times.set(name, Math.min(times.get(name) ?? Number.POSITIVE_INFINITY, performance.now() - start));
}

async function main(): Promise<void> {
  const packer = new Blob([file]).stream().pipeThrough(new CompressionStream("deflate"));
  const packed = await new Response(packer).blob();
  // Reading to an array buffer drains the stream, so the time covers all of the bytes.
  const inflate = () =>
    new Response(packed.stream().pipeThrough(new DecompressionStream("deflate"))).arrayBuffer();
  for (let round = 0; round < ROUNDS; round++) {
    await time("inflate", inflate);
    await time("parse", parse);
    await time("parse, and read every clip and shape", readAll);
  }
  const megabytes = (file.length / MEGABYTE).toFixed(1);
  console.log(
    `${megabytes} MB, ${parse()._tags.length} tags, ${(packed.size / MEGABYTE).toFixed(1)} MB packed`,
  );
  const peer = times.get("inflate")!;
  for (const [name, milliseconds] of times) {
    console.log(
      `${name}: ${milliseconds.toFixed(1)} ms (${(milliseconds / peer).toFixed(2)} × inflate)`,
    );
  }
}

export default main();
