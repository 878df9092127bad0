/** Time is counted in steps that the page has been awake in: a busy one hears no answer. */
const STEP = 1000;

/**
 * The outcome of a step that others answer for. One that throws has failed, and what comes after the
 * time, in milliseconds, no longer counts. While the player is shown something it may take longer.
 */
export function within<T>(
  time: number,
  what: string,
  step: () => Promise<T>,
  isBusy = () => false,
): Promise<T> {
  return new Promise((resolve, reject) => {
    let timer = 0;
    const wait = (left: number) => {
      const next = Math.min(left, STEP);
      timer = window.setTimeout(() => {
        if (left > next) wait(left - next);
        else if (isBusy()) wait(STEP);
        else reject(new Error(`${what} gave no answer`));
      }, next);
    };
    wait(time);
    new Promise<T>((done) => done(step())).then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
