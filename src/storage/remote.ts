type Question = readonly [id: number, method: string, argument: readonly unknown[]];
type Answer = readonly [id: number, value: unknown, failure?: string];
type Method = (...argument: readonly unknown[]) => Promise<unknown>;

interface Waiting {
  resolve(value: unknown): void;
  reject(error: Error): void;
}

/** Remote procedure calls: lets the thread at the other end of the line call the methods of this object. */
export function serve(port: MessagePort, target: object) {
  port.addEventListener("message", ({ data }: MessageEvent<Question>) => {
    const [id, name, argument] = data;
    const method = (target as Record<string, Method>)[name];
    const result = method
      ? method.call(target, ...argument)
      : Promise.reject(new Error(`No method "${name}"`));
    result.then(
      (value) => port.postMessage([id, value] satisfies Answer),
      (error: unknown) => port.postMessage([id, null, String(error)] satisfies Answer),
    );
  });
  port.start();
}

/** An object in another thread, called as if it stood here. All its methods must give promises. */
export function remote<T extends object>(port: MessagePort): Pick<T, keyof T> {
  let last = 0;
  const waiting = new Map<number, Waiting>();
  port.addEventListener("message", ({ data }: MessageEvent<Answer>) => {
    const [id, value, failure] = data;
    const question = waiting.get(id);
    waiting.delete(id);
    if (failure === undefined) question?.resolve(value);
    else question?.reject(new Error(failure));
  });
  port.start();
  const call = (name: string, argument: readonly unknown[]) =>
    new Promise((resolve, reject) => {
      waiting.set(++last, { resolve, reject });
      port.postMessage([last, name, argument] satisfies Question);
    });
  return new Proxy({} as Pick<T, keyof T>, {
    get:
      (_, name) =>
      (...argument: readonly unknown[]) =>
        call(String(name), argument),
  });
}
