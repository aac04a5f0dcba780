import { noticeList } from "../../rules/people/notice.ts";
import { toldFollowers } from "../collections/serverDocuments.ts";
import { idsIn } from "../people/ids.ts";
import type { Reaction } from "./reactions.ts";

/**
 * Takes the notice of a new follower away when that person deletes the account. It is worded and sent in
 * changeFollowing.ts.
 */
export const withdrawnFollowNotices: Reaction = {
  name: "follow-notices",
  follows: [toldFollowers],
  async react(documents, { uid = "" }, path) {
    const followers = idsIn(documents.read(path), "followers").map((id) => `/person/${id}`);
    const notices = noticeList.at(uid);
    const { latest } = noticeList.fromCloud(documents.read(notices));
    const remaining = latest.filter(
      ({ address }) => !address.startsWith("/person/") || followers.includes(address),
    );
    if (remaining.length === latest.length) return;
    await documents.put({ do: "set", path: notices, data: noticeList.toCloud({ latest: remaining }) });
  },
};
