import { Error } from "zovir/errors";
import { lazy, register } from "zovir/model";
import { XML } from "zovir/xml";
import order1 from "../../assets/levels/part1/order.json";
import order2 from "../../assets/levels/part2/order.json";

/** For each part its levels as they are played, by the names of their files, with their saved numbers. */
const ORDERS: readonly Readonly<Record<string, number>>[] = [order1, order2];

const files = import.meta.glob<string>("../../assets/levels/part*/*.xml", {
  eager: true,
  query: "?raw",
  import: "default",
});
const nameOf = (path: string): string => path.slice(path.lastIndexOf("/") + 1, -".xml".length);
const texts = new Map(Object.entries(files).map(([path, text]) => [nameOf(path), text]));

function textOfLevel(name: string): string {
  const text = texts.get(name);
  if (text === undefined) throw new Error(`There is no file for the level "${name}".`);
  return text;
}

const namesIn = (orders: typeof ORDERS): string[] => orders.flatMap((order) => Object.keys(order));
const documentOf = (orders: typeof ORDERS): XML =>
  new XML(`<levels>${namesIn(orders).map(textOfLevel).join("")}</levels>`);

/** The document that all screens share: a node for each level and comic of both parts, in play order. */
export class LevelsInfo {
  static {
    register(LevelsInfo, "VurArev::LevelsInfo");
  }

  static get levelInfo(): XML {
    return lazy(LevelsInfo, "levelInfo", () => documentOf(ORDERS));
  }
}

/** A part's levels as its saved games know them, also while the other part is played. */
export function savedLevels(part: number): { number: number; isComic: boolean }[] {
  const nodes = [...documentOf([ORDERS[part - 1]]).children()];
  const numbers = Object.values(ORDERS[part - 1]);
  return nodes.map((node, i) => ({ number: numbers[i], isComic: isComic(node) }));
}

/** What the game knows of the part that it plays. The next part follows in the lists, for developers. */
export interface Part {
  readonly totalLevels: number;
  /** Pages of the map that belong to the part before it. */
  readonly pagesBefore: number;
  /** Of the levels' files. */
  readonly names: readonly string[];
  /** By these saved games know the levels, wherever they stand by now. */
  readonly savedNumbers: readonly number[];
}

/** Takes the part before it from the document: its first level is number 1. To be called once. */
export function beginAtPart(levels: XML, number: number, pageSize: number): Part {
  const [before, here] = [ORDERS.slice(0, number - 1), ORDERS.slice(number - 1)];
  for (const _ of namesIn(before)) delete levels.children()[0];
  const savedNumbers: number[] = [];
  for (const order of here) {
    const last = Math.max(0, ...savedNumbers);
    savedNumbers.push(...Object.values(order).map((saved) => last + saved));
  }
  return {
    totalLevels: namesIn(here.slice(0, 1)).length,
    pagesBefore: pagesOf(documentOf(before), pageSize).length,
    names: namesIn(here),
    savedNumbers,
  };
}

/** An attribute's text; empty without it. */
export function textOf(node: XML, attribute: string): string {
  return node.attribute(attribute).toString();
}

/** The words of an attribute, with blanks between them. */
export function wordsOf(node: XML, attribute: string): string[] {
  return textOf(node, attribute).split(/\s+/).filter(Boolean);
}

/** An attribute's number, or what holds without it. */
export function numberOf(node: XML, attribute: string, usual = 0): number {
  const text = textOf(node, attribute);
  return text === "" ? usual : Number(text);
}

export function isComic(node: XML): boolean {
  return textOf(node, "comix") === "true";
}

/** A comic has one of its own: it can be shown before the levels are there. */
export function libraryOf(level: XML): string {
  return isComic(level) ? String(level.elements()[0].localName()) : "WumbasLib";
}

/** The frame of the background, by which programs know the level too. */
export function backFrameOf(node: XML): number {
  return numberOf(node, "backFrame");
}

/** Levels count from 1, comics among them; null past the last one. */
export function levelAt(levels: XML, level: number): XML | null {
  return [...levels.children()][level - 1] ?? null;
}

/** What the friends have learnt to do together when they come to this level. */
export function unlockedAt(levels: XML, level: number): ReadonlySet<string> {
  return new Set(
    [...levels.children()].slice(0, level).flatMap((node) => wordsOf(node, "unlocks")),
  );
}

/** It has no place on the map. */
export function isHidden(node: XML): boolean {
  return textOf(node, "hideInMenu") === "1";
}

/** The pages of the map. A comic opens the next one, unless it belongs to the levels before it. */
export function pagesOf(levels: XML, size: number): XML[][] {
  const pages: XML[][] = [[]];
  for (const node of levels.children()) {
    const page = pages[pages.length - 1];
    const opensPage = isComic(node) && textOf(node, "prev_stage") !== "1";
    const isFull = page.length >= size && !isHidden(node);
    if (isFull || (opensPage && page.length > 0)) pages.push([node]);
    else page.push(node);
  }
  return pages[0].length > 0 ? pages : [];
}

/** The number that players see: comics do not count. */
export function shownNumber(levels: XML, level: number): number {
  const before = [...levels.children()].slice(0, level);
  return before.filter((node) => !isComic(node)).length;
}
