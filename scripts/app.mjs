// What an open app says to the server, for the measurements of scripts/bench.mjs.

import { readFileSync } from "node:fs";
import { inflateRawSync } from "node:zlib";
import { WebSocket } from "ws";

process.env.PORT ??= "8099";
export const ADDRESS = `127.0.0.1:${process.env.PORT}`;

/** `place`: the address that a proxy would tell. */
export function post(name, body, place = "10.0.0.1", headers = {}) {
  return fetch(`http://${ADDRESS}/api/${name}`, {
    method: "POST",
    headers: { "content-type": "application/json", "x-forwarded-for": place, ...headers },
    body: JSON.stringify(body),
  });
}

export const cookiesOf = (response) =>
  response.headers
    .getSetCookie()
    .map((cookie) => cookie.split(";")[0])
    .join("; ");

export async function signIn(place) {
  const response = await post("account/startGuest", null, place);
  return { uid: (await response.json()).uid, cookie: cookiesOf(response), place };
}

export async function signUp(email, place) {
  const response = await post("account/signUp", { email, password: "correct horse" }, place);
  return { uid: (await response.json()).uid, cookie: cookiesOf(response), place };
}

/** Opens the mail that waits in the folder of the server, and says yes: the address is theirs. */
export async function confirmAddress(email, { cookie, place }, folder) {
  const page = readFileSync(`${folder}/outbox-page`, "utf8");
  const mails = await (await fetch(`http://${ADDRESS}${page}`)).json();
  const { pathname } = new URL(mails.find((mail) => mail.to === email).button.address);
  const headers = { cookie, "x-forwarded-for": place, "content-type": "application/x-www-form-urlencoded" };
  await fetch(`http://${ADDRESS}${pathname}`, { method: "POST", headers });
}

export const openSocket = ({ cookie, place = "10.0.0.1" }) =>
  new WebSocket(`ws://${ADDRESS}/api/socket`, {
    headers: { cookie, "x-forwarded-for": place },
    perMessageDeflate: false,
    handshakeTimeout: 20_000,
  });

/** Long frames come packed, in parts, of which an empty one is the last. */
export function hearFrames(socket, hear) {
  let parts = [];
  socket.on("message", (message, isPacked) => {
    if (isPacked && message.length > 0) return void parts.push(message);
    const text = isPacked ? inflateRawSync(Buffer.concat(parts)) : message;
    parts = [];
    hear(JSON.parse(text));
  });
}

/** An open app: numbers its writes and waits for frames. */
export async function connect(
  person,
  outbox,
  refused = (code) => Promise.reject(new Error(`Refused: ${code}`)),
) {
  const socket = openSocket(person);
  const acks = new Map();
  let last = 0;
  let heardChange = () => {};
  let said = () => {};
  let isOpen = true;
  // Whoever waits for something doesn't wait for ever.
  socket.on("close", () => {
    isOpen = false;
    heardChange();
    said();
    for (const done of acks.values()) done();
  });
  socket.on("error", () => {});
  hearFrames(socket, (frame) => {
    if (frame[0] === "ack") {
      if (frame[2]) void refused(frame[2]);
      acks.get(frame[1])();
      acks.delete(frame[1]);
    } else if (frame[0] === "changes") heardChange();
    else said(frame);
  });
  const say = (...frame) => isOpen && socket.send(JSON.stringify(frame));
  const answer = (...frame) =>
    new Promise((resolve) => {
      said = resolve;
      say(...frame);
    });
  await new Promise((resolve) => socket.once("open", resolve).once("close", resolve));
  await answer("hello", outbox, 1, person.uid);
  const act = (action) => {
    const number = ++last;
    say("write", number, action);
    return new Promise((resolve) => (isOpen ? acks.set(number, resolve) : setTimeout(resolve, 100)));
  };
  return {
    uid: person.uid,
    get isOpen() {
      return isOpen;
    },
    answer,
    say,
    act,
    write: (...writes) => act(writes),
    close: () => socket.close(),
    stopReading: () => socket.pause(),
    nextChange: () => new Promise((resolve) => (heardChange = resolve)),
  };
}
