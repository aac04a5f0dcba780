import type { FastifyInstance } from "fastify";
import { MINUTE } from "../content/time.ts";
import type { Documents } from "./documents/index.ts";
import { startDueLessons } from "./people/classes.ts";

const LOOK_EVERY = MINUTE;

interface StartsNeeds {
  readonly documents: Documents;
  readonly reportError: (tag: string, error: unknown) => void;
}

/** Lessons of classes begin at their hour, or as soon as the server is back. */
export function keepLessonStarts(app: FastifyInstance, { documents, reportError }: StartsNeeds) {
  const look = () => {
    try {
      startDueLessons(documents);
    } catch (error) {
      reportError("lesson starts", error);
    }
  };
  look();
  const timer = setInterval(look, LOOK_EVERY);
  timer.unref();
  app.addHook("onClose", async () => clearInterval(timer));
}
