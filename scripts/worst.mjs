// One client that does its worst, in a process of its own, for scripts/bench.mjs.

import { request } from "node:http";
import { ADDRESS, connect, openSocket, post, signIn, signUp } from "./app.mjs";

const PLACE = "10.9.9.9";
const times = (count, work) => Promise.all(Array.from({ length: count }, (_, n) => work(n)));
const ignore = () => {};
const set = (path, data) => ({ do: "set", path, data, at: Date.now() });

const pause = (time) => new Promise((resolve) => setTimeout(resolve, time));
/** So many at once, each again as soon as it is done. */
async function again(count, time, work) {
  const end = Date.now() + time;
  let next = 0;
  await times(count, async (n) => {
    while (Date.now() < end) await work(next++, n);
  });
}

let address;
const dictionary = () =>
  (address ??= fetch(`http://${ADDRESS}/api/dictionary`).then(async (answer) => (await answer.json()).file));

let guest;
let account;

/** Sends a part of what it has announced, and never the rest. */
function beginUpload({ cookie }) {
  const upload = request(`http://${ADDRESS}/api/files/user_images`, {
    method: "POST",
    headers: {
      cookie,
      "x-forwarded-for": PLACE,
      "content-type": "application/octet-stream",
      "content-length": 10_000_000,
    },
  });
  upload.on("error", ignore);
  upload.write(Buffer.alloc(9_000_000, 255));
}

function beginFrame(n) {
  const socket = openSocket(guest);
  socket.on("error", ignore);
  socket.on("open", () => {
    socket.send(JSON.stringify(["hello", `worst-frame-${n}`, 1, guest.uid]));
    socket.send("x".repeat(2_900_000), { fin: false });
  });
}

/** What each of them does until the server has answered, or for a few seconds. */
const attacks = {
  /** To compare with. */
  nothing: () => pause(5000),
  async "a large document, followed a thousand times"() {
    const path = `users/${guest.uid}/cn_user_progress_words/2027_01`;
    const app = await connect(guest, "worst-large", ignore);
    const words = Array.from({ length: 1000 }, (_, n) => `${"茶".repeat(40)}${n}`);
    for (let level = 1; level < 7; level++)
      await app.write({ ...set(path, { [`hsk${level}`]: { studied: { 31: words } } }), do: "merge" });
    for (let n = 1; n < 1000; n++) app.say("listen", n, path, 1e9);
    for (let n = 1; n < 30; n++)
      await app.write({ do: "merge", path, data: { hsk7: { new: { 31: [String(n)] } } }, at: Date.now() });
  },
  async "reports that are one long word"() {
    for (const name of ["reports", "usage"]) {
      const long = "a".repeat(name === "usage" ? 29_000 : 59_000);
      const body = name === "usage" ? [{ name: "search", details: { long } }] : { tag: "x", text: long };
      await times(100, () => post(name, body, PLACE));
    }
  },
  async "a long name that follows everybody"(others) {
    const app = await connect(account, "worst-follower", ignore);
    await app.write(set(`users/${account.uid}`, { name: "x".repeat(900_000) }));
    await app.write(set(`users/${account.uid}`, { name: "x".repeat(60) }));
    while (others.length > 0) {
      const argument = { followUserIds: others.splice(0, 200), unFollowUserIds: [] };
      await app.act({ call: "follow_unfollow_users", argument });
    }
  },
  async "5,000 messages to support"() {
    const app = await connect(guest, "worst-messages", ignore);
    await times(5000, (n) =>
      app.write(set(`messages/${guest.uid}/${n}`, { message: "x", authorId: guest.uid, date: 0 })),
    );
  },
  "200 accounts at once": () => times(200, (n) => signUp(`worst${n}@example.org`, PLACE).catch(ignore)),
  async "uploads and frames without an end"() {
    await times(100, () => beginUpload(guest));
    await times(100, beginFrame);
    await pause(5000);
  },
  async "all drawings again and again"() {
    const headers = { "x-forwarded-for": PLACE };
    await times(300, async () => (await fetch(`http://${ADDRESS}/api/drawings`, { headers })).arrayBuffer());
  },
  async "the dictionary, asked for and not read"() {
    const requests = [];
    // More would fill what the system has for connections, and with it all that runs on this machine.
    for (let n = 0; n < 100; n++) {
      const one = request(`http://${ADDRESS}${await dictionary()}`, {
        headers: { "x-forwarded-for": PLACE },
      });
      one
        .on("error", ignore)
        .on("response", (answer) => answer.pause())
        .end();
      requests.push(one);
    }
    await pause(3000);
    for (const one of requests) one.destroy();
  },
  async "searches from four places without end"() {
    const guests = await times(4, (n) => signIn(`10.8.${n}.1`));
    await again(40, 5000, async (n, m) => {
      const { cookie, place } = guests[m % 4];
      const [question, asked] = n % 2 ? ["search", ["li a", true]] : ["wordsIn", ["今笛背里答".repeat(100)]];
      const answer = await post(`dictionary/questions/${question}`, asked, place, { cookie });
      await answer.arrayBuffer();
    });
  },
  "forgotten passwords of made-up people": () =>
    again(50, 5000, (n) =>
      post("account/sendPasswordReset", { email: `${n}${"茶".repeat(225)}@example.org` }, PLACE),
    ),
  async "60 phones that read nothing"() {
    const guests = await times(5, () => signIn(PLACE));
    const pathOf = ({ uid }) => `users/${uid}/private/data`;
    const apps = await Promise.all(guests.map((one) => connect(one, "worst-unread-writer", ignore)));
    const categories = Array(100).fill("x".repeat(190));
    await times(5, (n) => apps[n].write(set(pathOf(guests[n]), { favorite_categories: categories })));
    const phones = await times(60, async (n) => {
      const phone = await connect(guests[n % 5], `worst-unread-${n}`, ignore);
      phone.say("listen", 1, pathOf(guests[n % 5]), 1e9);
      phone.stopReading();
      return phone;
    });
    const change = (n, m) => ({
      do: "merge",
      path: pathOf(guests[m]),
      data: { hsk: 1 + (n % 7) },
      at: Date.now(),
    });
    await again(5, 5000, (n, m) => apps[m].write(change(n, m)));
    phones.forEach((phone) => phone.close());
  },
  async "short calls without end"() {
    const guests = await times(10, () => signIn(PLACE));
    const phones = await Promise.all(
      guests.flatMap((one, n) =>
        Array.from({ length: 5 }, (_, m) => connect(one, `worst-calls-${n}-${m}`, ignore)),
      ),
    );
    const call = { call: "message_initiate", argument: "茶".repeat(200) };
    await again(phones.length, 5000, (_, n) => phones[n].act(call));
    phones.forEach((phone) => phone.close());
  },
  async "500 guests who all write at once"() {
    const phones = await times(500, async (n) => connect(await signIn(PLACE), `worst-crowd-${n}`, ignore));
    const words = (n) =>
      Array.from({ length: 20 }, (_, m) =>
        set(`learning_words/${phones[n].uid} | ${m}`, { levelReachedDate: Array(100).fill(Date.now()) }),
      );
    await again(phones.length, 8000, (_, n) => phones[n].write(...words(n)));
    phones.forEach((phone) => phone.close());
  },
  async "3,000 open apps that follow much"() {
    const phones = [];
    await times(75, async (n) => {
      const one = await signIn(PLACE);
      for (let m = 0; m < 40; m++) {
        const phone = await connect(one, `worst-apps-${m}`, ignore);
        for (let ticket = 1; ticket < 60; ticket++)
          phone.say("listen", ticket, `learning_words/${one.uid} | ${n}-${m}-${ticket}`, null);
        phones.push(phone);
      }
    });
    await pause(3000);
    phones.forEach((phone) => phone.close());
  },
  async "follows and unfollows without end"(others) {
    const phones = await times(10, (n) => connect(account, `worst-toggle-${n}`, ignore));
    const argument = { profileUserId: others[0] };
    await again(phones.length, 5000, (n, m) =>
      phones[m].act({ call: n % 2 ? "unfollow_user" : "follow_user", argument }),
    );
    phones.forEach((phone) => phone.close());
  },
  async "texts of a thousand equal words, translated and edited"() {
    const app = await connect(account, "worst-editor", ignore);
    const twins = (id) =>
      Array.from({ length: 1200 }, () => ({ id, group_id: "", t_simplified: [], t_pinyin: [] }));
    for (const letter of "abcdefghij") {
      const id = `worstworstworstwors${letter}`;
      const told = { title: "书", category: "food", date: "2027-01-31", isDialogue: false };
      await app.act({ call: "create_article", argument: { id, ...told, text: "书".repeat(1000) } });
      let text;
      while (!text?.stable) {
        await pause(50);
        text = (await app.answer("get", 1, `cn_articles_private/${id}`))[2];
      }
      const translations = { [text.sentences[1].id]: "book ".repeat(900) };
      await app.act({ call: "translate_article", argument: { id, translations } });
      await app.act({ call: "update_article", argument: { id, begun: twins("x"), sentences: twins("y") } });
    }
    app.close();
  },
};

async function begin(name, everybody) {
  guest ??= await signIn(PLACE);
  account ??= await signUp("worst@example.org", PLACE);
  await attacks[name]?.(everybody);
  process.send(Object.keys(attacks));
}

process.on("message", ([name, everybody]) => void begin(name, everybody));
process.on("disconnect", () => process.exit());
