import { lazy, register } from "zovir/model";
import { XML } from "zovir/xml";
import part1 from "../../assets/levels/part1.xml?raw";
import part2 from "../../assets/levels/part2.xml?raw";

/** The document that all screens share: a node for each level and comic of both parts, in play order. */
export class LevelsInfo {
  static {
    register(LevelsInfo, "VurArev::LevelsInfo");
  }

  static get levelInfo(): XML {
    return lazy(LevelsInfo, "levelInfo", () => {
      const levels = new XML(part1);
      return levels.appendChild(new XML(part2).children());
    });
  }
}

/** So many nodes stand before those of the second part. */
const PART_1 = 20;

/**
 * Takes from the document what the second part does not play, so that its first level is number 1. To be
 * called once.
 */
export function keepPart2(levels: XML, count: number): void {
  for (let i = 0; i < PART_1; i++) delete levels.children()[0];
  while (levels.children().length() > count) delete levels.children()[count];
}

/** An attribute's text; empty without it. */
export function textOf(node: XML, attribute: string): string {
  return node.attribute(attribute).toString();
}

/** An attribute's number, or what holds without it. */
export function numberOf(node: XML, attribute: string, usual = 0): number {
  const text = textOf(node, attribute);
  return text === "" ? usual : Number(text);
}

export function isComic(node: XML): boolean {
  return textOf(node, "comix") === "true";
}

/** The frame of the background, by which programs know the level too. */
export function backFrameOf(node: XML): number {
  return numberOf(node, "backFrame");
}

/** Levels count from 1, comics among them; null past the last one. */
export function levelAt(levels: XML, level: number): XML | null {
  return [...levels.children()][level - 1] ?? null;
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
    const isFull = page.length === size && !isHidden(node);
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
