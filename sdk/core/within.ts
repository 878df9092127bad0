/**
 * The outcome of a step that others answer for. One that throws has failed, and what comes after the
 * time, in milliseconds, no longer counts.
 */
export function within<T>(time: number, what: string, step: () => Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const stop = () => reject(new Error(`${what} gave no answer`));
    const timer = time < Number.POSITIVE_INFINITY ? setTimeout(stop, time) : undefined;
    new Promise<T>((done) => done(step())).then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
