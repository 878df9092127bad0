import { limits } from "./settings";

/**
 * The outcome of a step that others answer for. One that throws has failed, and what comes after the
 * time, in milliseconds, no longer counts. While an ad is on screen the step may last longer.
 */
export function within<T>(
  time: number,
  what: string,
  step: () => Promise<T>,
  showsAd = () => false,
): Promise<T> {
  return new Promise((resolve, reject) => {
    let timer = 0;
    let left = limits.ad;
    const watch = (span: number) => {
      if (span < Number.POSITIVE_INFINITY) timer = window.setTimeout(check, span);
    };
    const check = () => {
      left -= 1000;
      if (showsAd() && left > 0) watch(1000);
      else reject(new Error(`${what} gave no answer`));
    };
    watch(time);
    new Promise<T>((done) => done(step())).then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
