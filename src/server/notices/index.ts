import type { FastifyInstance } from "fastify";
import { MINUTE } from "../../content/time.ts";
import { tellAnswers } from "./answers.ts";
import { Notices, type NoticesNeeds } from "./notices.ts";
import { Reminders } from "./reminders.ts";

export type { Notice, Notices } from "./notices.ts";
export { openPush } from "./push.ts";
export type { Reminders } from "./reminders.ts";

const LOOK_EVERY = MINUTE;

export function openNotices(app: FastifyInstance, needs: NoticesNeeds) {
  const notices = new Notices(needs);
  const reminders = new Reminders({ ...needs, notices });
  tellAnswers({ ...needs, notices });
  const timer = setInterval(() => {
    reminders.sendDue().catch((error: unknown) => needs.reportError("reminders", error));
  }, LOOK_EVERY);
  timer.unref();
  app.addHook("onClose", async () => clearInterval(timer));
  return { notices, reminders };
}
