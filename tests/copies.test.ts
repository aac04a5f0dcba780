import { expect, test } from "vitest";
import type { SeenDocuments } from "../src/learner/cloud/cloud.ts";
import type { CloudClient } from "../src/learner/cloud/cloudClient.ts";
import { seededChance, wander } from "../src/rules/testing/index.ts";
import { aPhone } from "./support/phone.ts";
import { aGuest, copyServer, documentsOfServer, eventually, restartServer } from "./support/server.ts";

test("whatever copy of the server is put back, phones show what is true now, and what they write arrives", async () => {
  const guest = await aGuest();
  const words = { collection: "learning_words", where: [["user_id", "==", guest.uid]] } as const;
  const chance = seededChance(7);
  const oneOf = <Item>(items: readonly Item[]) => items[Math.floor(chance() * items.length)]!;

  class User {
    readonly phone = aPhone(guest);
    tab!: CloudClient;
    isAway = false;
    shown?: SeenDocuments;

    async open() {
      this.tab = await this.phone.aTab();
      this.tab.followAll(words, { changed: (news) => (this.shown = news) });
    }
  }
  const users = [new User(), new User()];
  for (const user of users) await user.open();

  let level = 0;
  const write = ({ tab, isAway }: User) => {
    const path = `learning_words/${guest.uid} | ${oneOf(["a", "b", "c", "d", "e"])}`;
    const { delivered } = tab.write({ do: "merge", path, data: { level: ++level } });
    return isAway ? undefined : delivered;
  };
  const copies = [copyServer()];

  await wander(40, chance, {
    ways: () => {
      const user = oneOf(users);
      return {
        write: () => write(user),
        "write more": async () => {
          for (let n = 0; n < 5; n++) await write(user);
        },
        "go away":
          !user.isAway &&
          (() => {
            user.isAway = true;
            user.phone.goOffline();
          }),
        "come back":
          user.isAway &&
          (() => {
            user.isAway = false;
            user.phone.goOnline(user.tab);
          }),
        "open the app again": async () => {
          await user.tab.close();
          await user.open();
        },
        "copy the server": () => void copies.push(copyServer()),
        "put a copy back": () => oneOf(copies)(),
        "restart the server": restartServer,
      };
    },
    check: () =>
      eventually(() => {
        const truth = new Map(
          documentsOfServer()
            .find(words)
            .map(({ path, data }) => [path, data]),
        );
        for (const { phone, tab, isAway, shown } of users) {
          expect(phone.reported).toEqual([]);
          if (isAway) continue;
          if (!tab.online) tab.hurry();
          expect([tab.online, tab.waiting, shown?.known]).toEqual([true, 0, true]);
          expect(new Map(shown!.documents)).toEqual(truth);
        }
      }),
  });
  await Promise.all(users.map(({ tab }) => tab.close()));
});
