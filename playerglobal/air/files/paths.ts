/* Native paths, as each kind of desktop spells them. */

export type Separator = "/" | "\\";

/** "C:" or "\\server", or nothing; only paths with backslashes have one. */
interface Path {
  readonly root: string;
  readonly parts: string[];
}

/** Takes the parts one by one; those above the floor cannot be left by "..". */
function walk(into: string[], parts: readonly string[], floor = 0): string[] {
  for (const part of parts) {
    if (part === "..") {
      if (into.length > floor) into.pop();
    } else if (part !== "" && part !== ".") into.push(part);
  }
  return into;
}

function split(path: string, separator: Separator): Path {
  if (separator === "/") return { root: "", parts: walk([], path.split("/")) };
  const parts = path.replaceAll("/", "\\").split("\\");
  if (parts.length >= 3 && parts[0] === "" && parts[1] === "" && parts[2] !== "") {
    return { root: `\\\\${parts[2]}`, parts: walk([], parts.slice(3)) };
  }
  const hasDrive = parts.length >= 2 && parts[0].endsWith(":");
  return { root: hasDrive ? parts[0] : "", parts: walk([], parts.slice(hasDrive ? 1 : 0)) };
}

/** The path without detours, and the components from there on: clamped, they stay below it. */
export function normalizePath(
  path: string,
  separator: Separator,
  components: readonly string[] = [],
  clamp = false,
): string {
  const { root, parts } = split(path, separator);
  walk(parts, components, clamp ? parts.length : 0);
  const joined = parts.join(separator);
  if (separator === "/") return `/${joined}`;
  if (root !== "") return `${root}\\${joined}`;
  if (parts.length > 0 && !parts[0].includes(":")) return `\\${joined}`;
  // A drive by itself.
  if (parts.length === 1 && parts[0].indexOf(":") > 0) return `${joined}\\`;
  return joined || "\\";
}

/** Whether the path is the folder or lies in it. */
export function isWithin(path: string, folder: string, separator: Separator): boolean {
  const start = folder.endsWith(separator) ? folder : folder + separator;
  return path === folder || path.startsWith(start);
}

/** The way from a folder to a path, with "/" on all systems; null when there is none. */
export function relativePath(
  from: string,
  to: string,
  separator: Separator,
  climbs: boolean,
): string | null {
  const own = partsOf(from, separator);
  const other = partsOf(to, separator);
  let common = 0;
  while (common < own.length && own[common] === other[common]) common++;
  if (!climbs && common < own.length) return null;
  if (climbs && (common === 0 || (common < 3 && isAlone(own, separator)))) return null;
  return [...own.slice(common).map(() => ".."), ...other.slice(common)].join("/");
}

/** Nothing stands behind the separator that ends a root, as in "/" or "C:\\". */
function partsOf(path: string, separator: Separator): string[] {
  const parts = path.split(separator);
  return parts.at(-1) === "" ? parts.slice(0, -1) : parts;
}

/** Nothing leads from a server, or from a mounted volume, to another one. */
function isAlone([first, second]: readonly string[], separator: Separator): boolean {
  if (first !== "") return false;
  return separator === "\\" ? second === "" : second === "mnt" || second === "Volumes";
}
