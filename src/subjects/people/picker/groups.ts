import { observable, runInAction } from "mobx";
import { CloudError } from "../../../cloud/errors.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import { FollowedRecord } from "../../../learner/followedRecord.ts";
import type { Known } from "../../../learner/knowledge.ts";
import type { Learner } from "../../../learner/learner.ts";
import { MOST_FAMILY_MEMBERS } from "../../../rules/people/families.ts";
import { type Of } from "../../../rules/records/kinds.ts";
import { privateText } from "../../../rules/texts/texts.ts";
import { ownProfile } from "../../accounts/index.ts";
import { familyStore } from "../family/familyStore.ts";

interface Intro {
  readonly title: string;
  readonly text: string;
}

/** What people are picked for. */
export interface PickerGroup {
  /** Names the section of those who are chosen. */
  readonly name: string;
  /** What a tap does to somebody, and what they are then. */
  readonly labels: readonly [choose: string, chosen: string];
  readonly whenEmpty: Intro;
  readonly beforeSearch: Intro;
  readonly most: number;
  /** Said when there is no room for others. */
  readonly full: string;
  /** Who is chosen, by the last word of the server: other phones and people change it too. */
  readonly saved: Known<readonly string[]>;
  /** Where no store follows it anyway. Answers with the way to stop. */
  follow?(): () => void;
  /** Done when the server has taken it. Answers with those who could not be added. */
  save(added: readonly string[], removed: readonly string[]): Promise<readonly string[]>;
  /** Stays as long as the group. */
  administrator?(): string | undefined;
}

const MOST_PEOPLE = 100;
const LIMITED = { most: MOST_PEOPLE, full: `You can choose up to ${MOST_PEOPLE} people` };

const friends = (learner: Learner): PickerGroup => {
  const own = learner.use(ownProfile);
  return {
    ...LIMITED,
    name: "Friends",
    labels: ["Follow", "Following"],
    whenEmpty: {
      title: "Friends\nadded",
      text: "All the friends you follow\nwill be shown in this list",
    },
    beforeSearch: {
      title: "Search for\nfriends",
      text: "Search for a friend's\nname or email to add them\nto your list of friends",
    },
    get saved() {
      return own.value?.following;
    },
    async save(followUserIds, unFollowUserIds) {
      const done = await untilAnswered(
        learner.cloud.act("followAndUnfollow", { followUserIds, unFollowUserIds }),
      );
      if (!done.success) throw new CloudError("not-found", done.error);
      return [];
    },
  };
};

const familyGroup = (learner: Learner): PickerGroup => {
  const store = learner.use(familyStore);
  return {
    most: MOST_FAMILY_MEMBERS,
    full: "Max family members reached",
    name: "Members",
    labels: ["Invite", "Member"],
    whenEmpty: {
      title: "Family\nmembers",
      text: "Invite members to your family.\nAll invited family members\nwill be shown in this list",
    },
    beforeSearch: {
      title: "Search for\nfamily members",
      text: "Search for a family member's\nname or email to invite\nthem to your family",
    },
    get saved() {
      return store.family === null ? [] : store.family?.members;
    },
    save: (add, remove) => store.change({ add, remove }),
    administrator: () => store.family?.administrator,
  };
};

const readers = ({ cloud, surroundings }: Learner, article: string): PickerGroup => {
  const path = privateText.at(article);
  const followed = observable.box<FollowedRecord<Of<typeof privateText>>>(undefined, { deep: false });
  return {
    ...LIMITED,
    name: "Shared",
    labels: ["Share", "Shared"],
    whenEmpty: {
      title: "Article\nsharing",
      text: "Invite friends to study\nyour article. All invited friends\nwill be shown in this list",
    },
    beforeSearch: {
      title: "Search for\nfriends",
      text: "Search for a friend's\nname or email to share\nyour article with them",
    },
    get saved() {
      return followed.get()?.value?.users;
    },
    follow() {
      const article = new FollowedRecord(surroundings, path, privateText);
      runInAction(() => followed.set(article));
      return () => article.close();
    },
    async save(added, removed) {
      await untilAnswered(
        cloud.write({
          do: "update",
          path,
          changes: [
            privateText.change("users", "union", added),
            privateText.change("users", "remove", removed),
            ...(added.length > 0
              ? [
                  privateText.change("visibility", "union", ["privateShared"]),
                  privateText.change("visibility", "remove", ["private"]),
                ]
              : []),
          ],
        }),
      );
      return [];
    },
  };
};

/** `people/friends`, `people/family`, and `people/readers?text=…` for the readers of an article. */
export const GROUPS = { friends, family: familyGroup, readers };
