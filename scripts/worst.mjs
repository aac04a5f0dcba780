// One client that does its worst, in a process of its own, for scripts/bench.mjs.
import { request } from "node:http";
import { ADDRESS, connect, openSocket, post, signIn, signUp } from "./app.mjs";

const PLACE = "10.9.9.9";
const times = (count, work) => Promise.all(Array.from({ length: count }, (_, n) => work(n)));
const ignore = () => {};
const set = (path, data) => ({ do: "set", path, data, at: Date.now() });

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

function beginFrame() {
  const socket = openSocket({ cookie: "", place: PLACE });
  socket.on("error", ignore);
  socket.on("open", () => socket.send("x".repeat(2_900_000), { fin: false }));
}

/** What each of them does until the server has answered, or for a few seconds. */
const attacks = {
  /** To compare with. */
  nothing: () => new Promise((resolve) => setTimeout(resolve, 5000)),
  async "a large document, followed a thousand times"() {
    const path = `users/${guest.uid}/cn_user_progress_words/2027_01`;
    const app = await connect(guest, "worst-large", ignore);
    const words = Array.from({ length: 2000 }, (_, n) => `${"茶".repeat(66)}${n}`);
    await app.write(set(path, { hsk1: { studied: { 31: words } }, hsk2: { studied: { 31: words } } }));
    for (let n = 1; n < 1000; n++) app.say("listen", n, path, 1e9);
    for (let n = 1; n < 30; n++)
      await app.write({ do: "merge", path, data: { hsk3: { new: { 31: [String(n)] } } }, at: Date.now() });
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
  "200 accounts at once": () => times(200, (n) => signUp(`worst${n}@example.org`, PLACE)),
  async "uploads and frames without an end"() {
    await times(100, () => beginUpload(guest));
    await times(100, beginFrame);
    await new Promise((resolve) => setTimeout(resolve, 5000));
  },
  async "all drawings again and again"() {
    await times(300, async () => (await fetch(`http://${ADDRESS}/api/drawings`)).arrayBuffer());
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
