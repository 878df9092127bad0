type Sign = (element: never) => boolean;

/** Frames are there before their ad is, and films before their first picture. */
const SIGNS: Readonly<Record<string, Sign>> = {
  video: ({ readyState }: HTMLVideoElement) => readyState >= HTMLMediaElement.HAVE_CURRENT_DATA,
  img: ({ naturalWidth }: HTMLImageElement) => naturalWidth > 1,
  canvas: () => true,
  // What lies in a frame of another site is its own affair.
  iframe: ({ contentDocument }: HTMLIFrameElement) =>
    !contentDocument || hasPicture(contentDocument),
};

/** Whether a network that tells nothing has put something to look at into its place. */
export function hasPicture(place: ParentNode): boolean {
  const elements = place.querySelectorAll<HTMLElement>(Object.keys(SIGNS).join());
  return [...elements].some(
    (element) =>
      element.offsetWidth > 1 &&
      element.offsetHeight > 1 &&
      SIGNS[element.localName](element as never),
  );
}
