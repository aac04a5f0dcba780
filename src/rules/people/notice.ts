import { list, moment, text, type Of, textUpTo } from "../records/kinds.ts";
import { field, record, recordAt, required } from "../records/record.ts";

/** What a person was told by the server, on their phone or by mail. */
export const notice = record("Notice", {
  title: required("title", text),
  body: field("body", text, ""),
  /** Where a tap leads: an address of the app. */
  address: field("address", text, "/"),
  date: field("date", moment, 0),
});
export interface Notice extends Of<typeof notice> {}

/** Where a person's browsers hear of notices while the app is closed. */
export const pushAccess = recordAt("users/{uid}/private/data_access", "PushAccess", {
  /** A subscription of each, as JSON. */
  tokens: field("tokens", list(textUpTo(1000), 50), []),
});

export const noticeList = recordAt("users/{uid}/private/notices", "NoticeList", {
  /** Newest first. */
  latest: field("latest", list(notice), []),
});
