import { Error } from "../kernel/errors/Error";

/**
 * Fails a step that does not end. Time on a hidden page does not count: browsers stop it there. Not
 * for downloads, which may take minutes; the browser ends those that stand still.
 */
export function withTimeLimit<T>(step: Promise<T>, name: string, seconds = 60): Promise<T> {
  return new Promise((resolve, reject) => {
    let left = seconds;
    const timer = setInterval(() => {
      if (document.hidden || --left > 0) return;
      clearInterval(timer);
      reject(new Error(`${name} did not end within ${seconds} seconds.`));
    }, 1000);
    step.then(resolve, reject).finally(() => clearInterval(timer));
  });
}
