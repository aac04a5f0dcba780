// What an open app says to the server, for the measurements of scripts/bench.mjs.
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

const cookiesOf = (response) =>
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

export const openSocket = ({ cookie, place = "10.0.0.1" }) =>
  new WebSocket(`ws://${ADDRESS}/api/socket`, {
    headers: { cookie, "x-forwarded-for": place },
    perMessageDeflate: false,
    handshakeTimeout: 20_000,
  });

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
  socket.on("message", (text) => {
    const frame = JSON.parse(text);
    if (frame[0] === "ack") {
      if (frame[2]) void refused(frame[2]);
      acks.get(frame[1])();
      acks.delete(frame[1]);
    } else if (frame[0] === "changes") heardChange();
    else said(frame);
  });
  const say = (...frame) => socket.send(JSON.stringify(frame));
  const answer = (...frame) =>
    new Promise((resolve) => {
      said = resolve;
      say(...frame);
    });
  await new Promise((resolve) => socket.once("open", resolve));
  await answer("hello", outbox, 1, person.uid);
  const act = (action) => {
    const number = ++last;
    say("write", number, action);
    return new Promise((resolve) => acks.set(number, resolve));
  };
  return {
    answer,
    say,
    act,
    write: (...writes) => act(writes),
    close: () => socket.close(),
    nextChange: () => new Promise((resolve) => (heardChange = resolve)),
  };
}
