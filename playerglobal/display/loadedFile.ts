import { catalog } from "../kernel/catalog";
import { ApplicationDomain } from "../services/ApplicationDomain";
import type { SWF } from "../swf/SWF";
import { symbolFactory } from "../swf/symbolFactory";
import { currentStage } from "./currentStage";
import type { Loader } from "./Loader";

/** Where the definitions of a loaded file are found: in the given domain, or in one of their own. */
export function domainOf(swf: SWF, given: ApplicationDomain | null): ApplicationDomain {
  const Domain = swf.getDomainClass();
  const domain = given ?? new (Domain ?? ApplicationDomain)();
  // A file that brings a domain of its own joins it with the given one.
  const own = given && Domain ? Domain.currentDomain.__copyFrom(given).__clone() : domain;
  if (own !== given) own.__strict();
  own.__swfInstanceUID = swf.uid;
  catalog.map(own.__catalogName, swf.getHash() ?? "");
  return own;
}

/** Puts the file's main timeline into the loader, on its first frame. */
export function openRoot(swf: SWF, loader: Loader): void {
  const cls = swf.getDisplayObjectConstructor(0);
  if (cls === null) return;
  symbolFactory.placer?.createRoot(cls, swf, loader, loader.numChildren, loader._contentLoaderInfo);
  currentStage.current?._movie.tidy();
}
