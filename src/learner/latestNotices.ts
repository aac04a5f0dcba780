import { noticeList } from "../rules/people/notice.ts";
import { FollowedRecord } from "./followedRecord.ts";
import type { Learner } from "./learner.ts";

/** What the server has told this person lately: `learner.use(latestNotices).value.latest`. */
export const latestNotices = ({ uid, surroundings }: Learner) =>
  new FollowedRecord(surroundings, noticeList.at(uid), noticeList);
