import { expect, test } from "vitest";
import { aLearner } from "../../learner/testing/index.ts";
import { campaignData, campaignLink, noticeLink } from "../../rules/people/campaigns.ts";
import { linksFor } from "./links.ts";

/** Follows it as Ada: where it leads, and what her documents say then. */
function follow(link: string, uid = "ada") {
  const { learner, cloud } = aLearner({ uid });
  const { pathname, search } = linksFor(() => learner)(new URL(link, "https://vexilo.test"));
  const noted = (document: string) => cloud.documents.get(`users/${uid}/private/${document}`);
  return { leadsTo: pathname + search, noted };
}

const clicked = { channel: "email", device: "android", clicked_at: expect.any(Number) };

test.each([
  ["streak/reminder/7", "/practice/review", "streak", { reminder: { clicks: { 7: clicked } } }],
  [
    "recommend/article/week/8031/7/b",
    "/read/8031",
    "recommend_article",
    { week: { clicks: { 7: { ...clicked, article_id: "8031", content_id: "b" } } } },
  ],
  ["study/practice/7", "/practice/review", "study", { practice: { clicks: { 7: clicked } } }],
  [
    "study/read/k%2F7/7",
    "/read/k%2F7",
    "study",
    { read: { clicks: { 7: { ...clicked, article_id: "k/7" } } } },
  ],
  ["progress_report/week/7", "/user/statistics", "progress_report", { week: { clicks: { 7: clicked } } }],
  ["inactivity/month//7", "/lessons/path", "inactivity", { month: { clicks: { 7: clicked } } }],
])("the mail link %s leads to %s and is noted", (link, leadsTo, campaign, notes) => {
  const followed = follow(`/services/${link}`);
  expect(followed.leadsTo).toBe(leadsTo);
  expect(followed.noted(`analytics_${campaign}`)).toMatchObject(notes);
});

test("a mail's link and a notice say the same of their campaign", () => {
  const campaign = { name: "absence", key: "reminder" } as const;
  expect(follow(campaignLink(campaign, 7)).noted("analytics_inactivity")).toMatchObject({
    reminder: { clicks: { 7: clicked } },
  });
  const notice = { title: "Hi", address: "/user/settings", user_id: "ada", ...campaignData(campaign, 7) };
  const mine = follow(noticeLink(notice));
  expect([mine.leadsTo, mine.noted("analytics_inactivity")]).toMatchObject([
    "/user/settings",
    { reminder: { 7: { ...clicked, channel: "notification" } } },
  ]);
  const others = follow(noticeLink(notice), "ben");
  expect([others.leadsTo, others.noted("analytics_inactivity")]).toEqual(["/", undefined]);
});

test.each([
  ["/notice?address=/chat&analytics_doc_name=data&analytics_key=hsk&epoch_time_str=7", "/chat", "data"],
  [
    "/notice?address=/chat&analytics_doc_name=analytics_x&analytics_key=a&epoch_time_str=1e3",
    "/",
    "analytics_x",
  ],
  ["/notice?address=//[", "/", "data"],
])("a made-up notice %s can't write where it likes", (link, leadsTo, document) => {
  const followed = follow(link);
  expect([followed.leadsTo, followed.noted(document)]).toEqual([leadsTo, undefined]);
});
