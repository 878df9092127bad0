import { type DisplayObject, MovieClip, Sprite } from "zovir/display";
import { Rectangle } from "zovir/geom";
import { ApplicationDomain } from "zovir/system";
import type { XML } from "zovir/xml";
import { Cor } from "../framework/Cor";
import { create, type SymbolName } from "../symbols/create";
import { FittedClip } from "../symbols/innerClips";
import { type Around, type Block, goOn, type LaidBlock, layGround } from "./layGround";
import { backFrameOf, isComic, numberOf, textOf, wordsOf } from "./levelData";

/** The layers of a level, from back to front; none of them takes taps. */
export interface Scene {
  readonly background: MovieClip;
  readonly water: Sprite;
  readonly ground: Sprite;
  readonly scenery: Sprite;
  /** Empty, for the elements. */
  readonly elements: Sprite;
  readonly front: Sprite;
  /** The picture of each water. It has the water's middle as its origin, so that it can follow it. */
  readonly waters: ReadonlyMap<XML, Sprite>;
}

/** More than there is on any page. The ground, a large picture, is laid for the page that is open. */
const FAR: Around = { beside: 600, beyond: 700 };

/** The size at scale 1 of elements that are nothing but an area. */
const AREA = 50;
/** Waves stand above the surface. */
const WAVES = 8;
/** So much of a water is drawn, in whole waves. Longer ones have several such strips. */
const STRIP = 600;
/** So deep friends stand in a lake. */
const WADING = 6;
/** Under the ground at its sides: at the level's edge nothing shines through. */
const HEM = 2;

type WaterSymbol = "level_sea" | "level_lake";
const WATERS: Readonly<Record<string, WaterSymbol>> = {
  aKillingWater: "level_sea",
  aWater: "level_lake",
  lake: "level_lake",
};

/** Their own clips are hidden in a level, but players see them, unless their `look` is "none". */
const HIDDEN = ["aNotThrough", "water_tank_line", "fruit_tank_line"];
const isScenery = (node: XML): boolean =>
  HIDDEN.includes(nameOf(node)) && textOf(node, "look") !== "none";
/** These speak to the player; at rest nobody does. */
const SPEAKING = ["tip", "thought", "help1"];

/** Stands beside a level, and branches that come in from there end behind it. */
const TREE = "tree";

/** Paints what a level shows besides its elements. */
export function paintScene(node: XML): Scene {
  const nodes = [...node.children()];
  const background = paintBackground(node);
  const waters = paintWaters(nodes);
  const scene: Scene = {
    background,
    water: layer([...waters.values()]),
    ground: layer([paintGround(nodes, background)]),
    scenery: layer([...paintScenery(node, nodes)]),
    elements: new Sprite(),
    // Who passes below is behind it.
    front: layer([
      paintGround(
        nodes.filter((one) => textOf(one, "inFront") === "1" && nameOf(one) === "aBlock"),
        background,
      ),
      paintShallows(nodes),
      ...placeScenery(node, (name) => name === TREE),
    ]),
    waters,
  };
  for (const part of [background, scene.water, scene.ground, scene.scenery, scene.front]) {
    part.mouseEnabled = false;
    part.mouseChildren = false;
  }
  return scene;
}

/** Paints a level with its elements at rest, or a comic with all of its panels open. */
export function paintLevel(node: XML): Sprite {
  const picture = layer([...paintParts(node)]);
  picture.mouseEnabled = false;
  picture.mouseChildren = false;
  return picture;
}

/** The same, one part after the other, from back to front. */
export function* paintParts(node: XML): Generator<Sprite> {
  const nodes = [...node.children()];
  if (isComic(node)) {
    for (const each of nodes) yield* paintComic(each);
    return;
  }
  const background = paintBackground(node);
  yield background;
  yield* paintWaters(nodes).values();
  yield* paintBlocks(nodes, background);
  yield* paintScenery(node, nodes);
  for (const each of nodes) {
    const isSeen = textOf(each, "visible") !== "0" && !SPEAKING.includes(nameOf(each));
    // An exit with a partner appears when that one is beaten or on.
    const isToCome = nameOf(each) === "exit" && textOf(each, "id") !== "";
    if (isSeen && !isToCome && !HIDDEN.includes(nameOf(each))) yield* paintElement(each);
  }
}

/** The same clip again and again, each time with one more panel open. */
function* paintComic(node: XML): Generator<Sprite> {
  const clip = createElement(node);
  if (clip === null) return;
  const inner = clip.getChildByName(textOf(node, "mc"));
  const film = inner instanceof MovieClip ? inner : clip;
  for (let panel = 1; panel <= PANELS; panel++) {
    film.gotoAndStop(Math.ceil((film.totalFrames * panel) / PANELS));
    yield clip;
  }
}

function paintBackground(node: XML): MovieClip {
  const background = create("level_fon_clip");
  background.gotoAndStop(backFrameOf(node));
  return background;
}

/** Of most comics; each has the floor for about as long. */
const PANELS = 4;

/** Each world has its own. */
const groundOf = (background: MovieClip): SymbolName =>
  `ground_${background.currentLabel!.split("-")[0]}` as SymbolName;

function paintWaters(nodes: readonly XML[]): Map<XML, Sprite> {
  const waters = new Map<XML, Sprite>();
  // A river is a picture of its own, with deadly water in it.
  const hasRiver = nodes.some((node) => nameOf(node) === "river");
  for (const node of nodes) {
    const symbol = WATERS[nameOf(node)];
    if (symbol === undefined || (hasRiver && symbol === "level_sea")) continue;
    waters.set(node, paintWater(node, symbol, HEM));
  }
  return waters;
}

/** So much wider at both sides than the element. */
function paintWater(node: XML, symbol: WaterSymbol, hem: number): Sprite {
  const { x, y } = areaOf(node);
  const area = goOn(areaOf(node), FAR);
  const above = WAVES + (nameOf(node) === "lake" ? WADING : 0);
  const [left, top] = [area.x - area.width / 2 - hem - x, area.y - area.height / 2 - above - y];
  const width = area.width + 2 * hem;
  const strips: Sprite[] = [];
  for (let from = 0; from < width; from += STRIP) {
    const strip = create(symbol);
    const length = Math.min(STRIP, width - from);
    strip.scrollRect = new Rectangle(0, -WAVES, length, area.height + above);
    strips.push(placed(strip, { x: left + from, y: top }));
  }
  return placed(layer(strips), { x, y });
}

/** Friends wade in a lake: there is water before them, too. */
function paintShallows(nodes: readonly XML[]): Sprite {
  const lakes = nodes.filter((node) => nameOf(node) === "lake");
  const shallows = layer(lakes.map((node) => paintWater(node, "level_lake", -HEM)));
  shallows.alpha = 0.6;
  return shallows;
}

const blocksOf = (nodes: readonly XML[]): Block[] =>
  nodes.filter((node) => nameOf(node) === "aBlock").map(areaOf);

/** The page has another size. */
export function repaintGround({ ground, background }: Scene, node: XML): void {
  ground.removeChildAt(0);
  ground.addChild(paintGround([...node.children()], background));
}

const paintGround = (nodes: readonly XML[], background: MovieClip): Sprite =>
  layer([...paintBlocks(nodes, background)]);

/** As far as the page that is open. */
function* paintBlocks(nodes: readonly XML[], background: MovieClip): Generator<Sprite> {
  const around = { beside: Math.max(Cor.deltaX1, 0), beyond: Math.max(Cor.deltaY1, 0) };
  const symbol = groundOf(background);
  for (const block of layGround(blocksOf(nodes), around)) yield paintBlock(block, symbol);
}

function paintBlock({ x, y, rotation, pieces }: LaidBlock, symbol: SymbolName): Sprite {
  const clips = pieces.map(({ label, ...place }) => {
    const piece = placed(create(symbol) as MovieClip, place);
    piece.gotoAndStop(label);
    return piece;
  });
  const painted = placed(layer(clips), { x, y, rotation });
  // One picture of all blocks would be mostly air, and who lives there moves.
  painted.cacheAsBitmap = pieces.length > 1;
  return painted;
}

function* paintScenery(level: XML, nodes: readonly XML[]): Generator<Sprite> {
  yield* placeScenery(level, (name) => name !== TREE);
  for (const node of nodes) if (isScenery(node)) yield* paintElement(node);
}

/** The node names it as "perch@lever", which stands at each such element, or as "moon@330,82". */
function placeScenery(level: XML, isMeant: (name: string) => boolean): MovieClip[] {
  return wordsOf(level, "scenery").flatMap((text) => {
    const [name, place = ""] = text.split("@");
    const symbol = `level_${name}`;
    if (!isMeant(name) || !ApplicationDomain.currentDomain.hasDefinition(symbol)) return [];
    const [x, y] = place.split(",").map(Number);
    const owners = [...level.children()].filter((node) => nameOf(node) === place).map(areaOf);
    return (Number.isNaN(x) ? owners : [{ x, y }]).map(({ x, y }) => {
      const clip = placed(create(symbol as SymbolName) as MovieClip, { x, y });
      clip.name = name;
      return clip;
    });
  });
}

/** Nothing for an element without a picture. */
function paintElement(node: XML): Sprite[] {
  const clip = createElement(node);
  if (clip === null) return [];
  settle(clip, node);
  const element = layer([clip]);
  placed(element, {
    x: numberOf(node, "x"),
    y: numberOf(node, "y"),
    rotation: numberOf(node, "rotation"),
    scaleX: numberOf(node, "scaleX", 1),
    scaleY: numberOf(node, "scaleY", 1),
  });
  Object.assign(element, { look: textOf(node, "look") });
  fitClips(element);
  return [element];
}

/** Shows an element as it stands when a level has begun. */
function settle(clip: MovieClip, node: XML): void {
  const children = clipsIn(clip);
  // What is there from the start has no need to grow.
  if (textOf(node, "apeearSwitch") === "0") clip.gotoAndStop(clip.totalFrames);
  const state = textOf(node, "start_frame");
  if (state !== "") children.find(({ name }) => name === "in_mc")?.gotoAndStop(state);
  for (const child of children) {
    if (child.name?.startsWith("tip_")) child.visible = false;
    // Nothing has been found yet.
    if (nameOf(node) === "chuchelo_shema") child.visible = child.name === "dotted_line";
    // Carts begin with a swing.
    if (nameOf(node).startsWith("tank")) child.gotoAndStop(child.totalFrames);
  }
}

function clipsIn(container: Sprite): MovieClip[] {
  const children = Array.from({ length: container.numChildren }, (_, i) => container.getChildAt(i));
  return children.filter((child) => child instanceof MovieClip);
}

/** Clips look at their element when it comes on the stage; pictures are taken before that. */
export function fitClips(container: Sprite): void {
  for (const child of clipsIn(container)) {
    if (child instanceof FittedClip) child.watch();
    fitClips(child);
  }
}

function createElement(node: XML): MovieClip | null {
  const symbol = `el_${nameOf(node)}`;
  if (!ApplicationDomain.currentDomain.hasDefinition(symbol)) return null;
  return create(symbol as SymbolName) as MovieClip;
}

function nameOf(node: XML): string {
  return String(node.localName());
}

function areaOf(node: XML): Block {
  return {
    x: numberOf(node, "x"),
    y: numberOf(node, "y"),
    width: AREA * numberOf(node, "scaleX", 1),
    height: AREA * numberOf(node, "scaleY", 1),
    rotation: numberOf(node, "rotation"),
  };
}

function layer(children: readonly DisplayObject[]): Sprite {
  const container = new Sprite();
  for (const child of children) container.addChild(child);
  return container;
}

type Place = Partial<Pick<DisplayObject, "x" | "y" | "rotation" | "scaleX" | "scaleY">>;

function placed<T extends DisplayObject>(object: T, { x, y, rotation, scaleX, scaleY }: Place): T {
  object.x = x ?? 0;
  object.y = y ?? 0;
  object.rotation = rotation ?? 0;
  object.scaleX = scaleX ?? 1;
  object.scaleY = scaleY ?? 1;
  return object;
}
