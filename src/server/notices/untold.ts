import { notice, type Notice } from "../../rules/people/notice.ts";
import { flag, list, tellLog } from "../../rules/records/kinds.ts";
import { DAY } from "../../rules/time.ts";
import { untoldNotice } from "../collections/serverDocuments.ts";
import type { Reaction } from "../reactions/reactions.ts";

/** Nobody wants to be called for the news of yesterday. */
const NEWS = DAY;

/** Notices wait in documents: a full disk, a mail server that is away or a restart delays them, and loses none. */
export const tellingUntold = (
  tell: (
    uid: string,
    news: Omit<Notice, "date">,
    ways: [device: boolean, mail: boolean],
    date: number,
  ) => Promise<void>,
): Reaction => ({
  name: "untold",
  follows: [untoldNotice],
  concerns: ({ after }) => after !== null,
  async react(documents, { uid = "" }, path) {
    const data = documents.read(path);
    if (!data) return;
    const news = notice.fromCloud(data);
    const [device = false, mail = false] = list(flag).read(data.ways, "cloud", tellLog) ?? [];
    if (news && news.date > documents.now - NEWS) {
      const { date, ...words } = news;
      await tell(uid, words, [device, mail], date);
    }
    await documents.erase([path]);
  },
});
