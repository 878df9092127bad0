import { Event } from "../playerglobal/events/Event";
import { EventDispatcher } from "../playerglobal/events/EventDispatcher";
import { dispatchThroughTree } from "../playerglobal/events/treeDispatch";
import { usedBytes } from "./measure";

const DEPTH = 10;
const ROUNDS = 7;
const DISPATCHES = 200_000;

let calls = 0;

class Node extends EventDispatcher {
  __internal: { __parent: Node | null; __disposableParent: Node | null } = {
    __parent: null,
    __disposableParent: null,
  };
}
/** A display list holds objects of many classes, which costs more than one class would. */
const classes = Array.from({ length: 6 }, () => class extends Node {});

/** One capture and one bubble listener on every level of a tree of display objects. */
function runtimeSide(): () => void {
  let leaf: Node | null = null;
  for (let i = 0; i < DEPTH; i++) {
    const node: Node = new classes[i % classes.length]();
    node.__internal.__parent = leaf;
    node.addEventListener("click", () => calls++, true);
    node.addEventListener("click", () => calls++);
    leaf = node;
  }
  const event = new Event("click", true);
  return () => dispatchThroughTree(leaf as Node, event);
}

/** The same on a tree of page elements. */
function browserSide(): () => void {
  let leaf: HTMLElement = document.body;
  for (let i = 0; i < DEPTH; i++) {
    leaf = leaf.appendChild(document.createElement("div"));
    leaf.addEventListener("click", () => calls++, true);
    leaf.addEventListener("click", () => calls++);
  }
  const event = new globalThis.Event("click", { bubbles: true });
  return () => leaf.dispatchEvent(event);
}

/** Nanoseconds per dispatch, of the best round. */
function measure(dispatch: () => void): number {
  let best = Number.POSITIVE_INFINITY;
  for (let round = 0; round < ROUNDS; round++) {
    const start = performance.now();
    for (let i = 0; i < DISPATCHES; i++) dispatch();
    best = Math.min(best, performance.now() - start);
  }
  return (best * 1e6) / DISPATCHES;
}

/** Bytes that a dispatch leaves behind; the runner makes the browser count exactly. */
function allocated(dispatch: () => void): number {
  const before = usedBytes();
  for (let i = 0; i < DISPATCHES; i++) dispatch();
  return (usedBytes() - before) / DISPATCHES;
}

const runtime = runtimeSide();
const ours = measure(runtime);
const browser = measure(browserSide());
console.log(`runtime:  ${ours.toFixed(0)} ns per dispatch through ${DEPTH} levels`);
console.log(`browser:  ${browser.toFixed(0)} ns, EventTarget on page elements`);
console.log(`ratio:    ${(browser / ours).toFixed(1)} times faster`);
console.log(`memory:   ${allocated(runtime).toFixed(2)} bytes per dispatch in the steady state`);
