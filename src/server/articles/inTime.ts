import { createContext, Script } from "node:vm";

/** Only a script can be ended from outside. */
const script = new Script("work()");
const room: { work?: () => unknown } = createContext({});

/**
 * Work whose time depends on what people wrote, and which nobody waits for any longer than this, in milliseconds: then it is
 * ended, and answers undefined. It must leave nothing half done.
 */
export function inTime<Result>(timeout: number, work: () => Result): Result | undefined {
  room.work = work;
  try {
    return script.runInContext(room, { timeout }) as Result;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === "ERR_SCRIPT_EXECUTION_TIMEOUT") return undefined;
    throw error;
  }
}
