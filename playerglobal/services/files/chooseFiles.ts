import { clearTimeout, setTimeout } from "../../events/timing";
import { strict } from "../../kernel/typeTests";
import type { FileFilter } from "./FileFilter";

/** Browsers that do not tell of a closed chooser give back the focus; a choice follows within this. */
const CHOICE_DELAY = 1000;

/** From the last dot on; nothing for a name without one. */
export function suffixOf(name: string): string {
  const dot = name.lastIndexOf(".");
  return dot < 0 ? "" : name.slice(dot);
}

/** What the browser's chooser offers; null for all files. */
function acceptedTypes(filters: readonly FileFilter[] | null): string | null {
  if (!filters?.length) return null;
  const suffixes = filters.map(({ extension }) => suffixOf(extension ?? ""));
  return suffixes.filter((suffix) => suffix !== "").join();
}

/** Opens the browser's chooser, and tells what came of it: no files when it was closed without. */
export function chooseFiles(
  typeFilter: readonly FileFilter[] | null,
  isMultiple: boolean,
  tell: (files: readonly globalThis.File[]) => void,
): void {
  const accepted = acceptedTypes(strict(typeFilter, Array) as readonly FileFilter[] | null);
  const input = document.createElement("input");
  input.type = "file";
  input.multiple = isMultiple;
  if (accepted !== null) input.accept = accepted;

  let timer = 0;
  const awaitChoice = (): void => {
    timer = setTimeout(finish, CHOICE_DELAY);
  };
  const finish = (): void => {
    window.removeEventListener("focus", awaitChoice);
    clearTimeout(timer);
    tell([...(input.files ?? [])]);
  };
  for (const type of ["change", "cancel"]) input.addEventListener(type, finish);
  window.addEventListener("focus", awaitChoice, { once: true });
  input.click();
}
