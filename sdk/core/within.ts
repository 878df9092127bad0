const BUSY_STEP = 1000;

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
    const check = () => {
      if (isBusy()) timer = setTimeout(check, BUSY_STEP);
      else reject(new Error(`${what} gave no answer`));
    };
    let timer = setTimeout(check, time);
    new Promise<T>((done) => done(step())).then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
