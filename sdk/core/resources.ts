/** The files in `sdk/resources`, which travel inside the script. */
const files = import.meta.glob<string>("../resources/**/*.{svg,html,css,json}", {
  query: "?raw",
  import: "default",
  eager: true,
});

export function textResource(path: string): string | undefined {
  return files[`../resources/${path}`];
}

export function jsonResource(path: string): Record<string, unknown> {
  return JSON.parse(textResource(path) ?? "{}");
}

/** A new copy of a drawing: several may stand on a page, so look ids up inside of it. */
export function svgResource(path: string): SVGSVGElement {
  const text = textResource(path);
  if (text === undefined) throw new Error(`The SDK has no drawing ${path}`);
  const parsed = new DOMParser().parseFromString(text, "image/svg+xml");
  return document.importNode(parsed.documentElement, true) as unknown as SVGSVGElement;
}

/** A panel. Its style sheet, of the same name, comes to the page with the first copy. */
export function htmlResource(path: string): HTMLDivElement {
  const panel = document.createElement("div");
  panel.innerHTML = textResource(path) ?? "";
  adoptStyles(path.replace(/html$/, "css"));
  return panel;
}

const adopted = new Set<string>();

/** Pages may forbid inline styles; a sheet made by a script is allowed. */
function adoptStyles(path: string): void {
  const text = textResource(path);
  if (text === undefined || adopted.has(path)) return;
  adopted.add(path);
  // Phones that end at iOS 15 have only the inline ones.
  if (!document.adoptedStyleSheets) {
    const style = document.createElement("style");
    style.textContent = text;
    document.head.append(style);
    return;
  }
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(text);
  document.adoptedStyleSheets = [...document.adoptedStyleSheets, sheet];
}
