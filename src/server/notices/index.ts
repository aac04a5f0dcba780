import { tellAnswers } from "./answerNotices.ts";
import { Notices, type NoticesNeeds } from "./notices.ts";
import { Reminders } from "./reminders.ts";

export type { Notices } from "./notices.ts";
export { planReport } from "./progressReport.ts";
export { openPush } from "./push.ts";
export type { Reminders } from "./reminders.ts";

export function openNotices(needs: NoticesNeeds) {
  const notices = new Notices(needs);
  const reminders = new Reminders({ ...needs, notices });
  tellAnswers({ ...needs, notices });
  return { notices, reminders };
}
