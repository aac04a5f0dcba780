import { MINUTE } from "../../rules/time.ts";
import { threadFor, WorkBeside } from "../limits/index.ts";
import type { Workshop } from "./workshop.ts";

/** The longest text takes half a second. */
const WORKSHOP_TIMEOUT = 10_000;

/** Who practises needs it again in a minute or two, and wouldn't wait until it is ready. */
const IDLE = 15 * MINUTE;
/** Each may hold a whole text. */
const MOST_WAITING = 200;

type Task = readonly [name: keyof Workshop, argument: unknown];

/** The workshop in a thread of its own: nobody else waits, and what never ends is ended. */
export function workshopBeside(): Workshop & { close(): void } {
  const beside = new WorkBeside<Task, unknown>(threadFor("workshop"), {
    patience: WORKSHOP_TIMEOUT,
    mostWaiting: MOST_WAITING,
    idle: IDLE,
  });
  const ask =
    <Name extends keyof Workshop>(name: Name) =>
    (argument: Parameters<Workshop[Name]>[0]) =>
      beside.ask([name, argument]) as ReturnType<Workshop[Name]>;
  return {
    finish: ask("finish"),
    join: ask("join"),
    heal: ask("heal"),
    translate: ask("translate"),
    close: () => beside.close(),
  };
}
