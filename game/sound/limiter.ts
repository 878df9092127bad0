import { mastering } from "zovir/model";

/** Six effects at once over music would be cut off at the top, and crackle. */
export function limiter(speakers: AudioNode): AudioNode {
  const node = speakers.context.createDynamicsCompressor();
  node.threshold.value = -6;
  node.ratio.value = 12;
  node.attack.value = 0.003;
  // With the browser's own knee it would do nothing.
  node.knee.value = 0;
  node.connect(speakers);
  return node;
}

mastering.current = limiter;
