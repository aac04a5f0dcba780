import { CloudError } from "../../cloud/errors.ts";
import { SLOWEST_LINE } from "../../cloud/fetchInTime.ts";
import { returnWithin, type FrameFromApp, type FrameFromServer, type Ticket } from "../../cloud/protocol.ts";
import { readingFrames } from "./readingFrames.ts";

export type HelloFromServer = Extract<FrameFromServer, readonly ["hello", ...unknown[]]>;

interface ConnectionUser {
  /** The first frame of each new socket. */
  hello(): readonly ["hello", outbox: string, first: number, uid: string];
  /** Answered: frames may be sent from now on. */
  opened(hello: HelloFromServer): void;
  /** Everything but answers to questions. */
  received(frame: FrameFromServer): void;
  lost(): void;
  /** The server won't talk to us: the session has ended or is another person's. */
  refused(): void;
}

interface Question {
  readonly frame: FrameFromApp;
  resolve(answer: FrameFromServer): void;
  reject(error: CloudError): void;
}

const FIRST_WAIT = 500;
const LONGEST_WAIT = 30_000;
/** A phone that changed its network often keeps a socket that looks open and is dead. */
const QUIET_BEFORE_PING = 25_000;
/** Somebody waits for what was just asked. */
const UNANSWERED_BEFORE_PING = 2_000;
const PATIENCE_WITH_PING = 8_000;
/** On a weak network it takes several round trips until the server greets us. */
const PATIENCE_WITH_GREETING = 20_000;

/**
 * One socket to the server, opened again after growing waits (exponential backoff) as long as somebody is signed in.
 */
export class Connection {
  /** The server has greeted us and nothing speaks against the socket. */
  live = false;

  readonly #connect: () => WebSocket;
  readonly #user: ConnectionUser;
  readonly #questions = new Map<Ticket, Question>();
  #socket: WebSocket | undefined;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #wait = FIRST_WAIT;
  #lastTicket = 0;
  #ended = false;
  /** How much was sent since the server was last heard. */
  #unheard = 0;
  #pingedAt = 0;

  constructor(connect: () => WebSocket, user: ConnectionUser) {
    this.#connect = connect;
    this.#user = user;
  }

  open() {
    if (this.#socket || this.#ended) return;
    clearTimeout(this.#timer);
    const socket = this.#connect();
    this.#socket = socket;
    const mine = (react: () => void) => () => {
      if (this.#socket === socket) react();
    };
    socket.binaryType = "arraybuffer";
    socket.addEventListener(
      "open",
      mine(() => socket.send(JSON.stringify(this.#user.hello()))),
    );
    const read = readingFrames((text) => mine(() => this.#received(JSON.parse(text) as FrameFromServer))());
    socket.addEventListener("message", ({ data }: MessageEvent<string | ArrayBuffer>) =>
      mine(() => {
        this.#isAlive();
        read(data);
      })(),
    );
    socket.addEventListener("close", ({ reason }: CloseEvent) =>
      mine(() => this.#drop(1000 * returnWithin(reason)))(),
    );
    // "close" follows; without a listener some sockets throw.
    socket.addEventListener("error", () => {});
    this.#expectWithin(PATIENCE_WITH_GREETING);
  }

  /** The phone came back to life or to a network: find out at once whether the socket still works. */
  hurry() {
    this.#wait = FIRST_WAIT;
    if (!this.#socket) this.open();
    else if (this.live) this.#ping();
  }

  /** Greets the server again, as if the connection had been lost. */
  restart() {
    this.#drop();
    this.hurry();
  }

  close() {
    this.#ended = true;
    this.#drop();
    clearTimeout(this.#timer);
    for (const question of this.#questions.values()) question.reject(new CloudError("unavailable"));
    this.#questions.clear();
  }

  nextTicket(): Ticket {
    return ++this.#lastTicket;
  }

  send(frame: FrameFromApp) {
    if (!this.live) return;
    const text = JSON.stringify(frame);
    if (this.#unheard === 0) this.#expectWithin(UNANSWERED_BEFORE_PING, () => this.#ping());
    this.#unheard += text.length;
    this.#socket?.send(text);
  }

  /** Asks, and asks again after a break, until the patience ends. */
  ask(question: (ticket: Ticket) => FrameFromApp, patience: number): Promise<FrameFromServer> {
    const ticket = this.nextTicket();
    const frame = question(ticket);
    return new Promise<FrameFromServer>((resolve, reject) => {
      const timer = setTimeout(() => {
        this.#questions.delete(ticket);
        reject(new CloudError(this.live ? "deadline-exceeded" : "unavailable"));
      }, patience);
      const endWith =
        <T>(settle: (value: T) => void) =>
        (value: T) => {
          clearTimeout(timer);
          this.#questions.delete(ticket);
          settle(value);
        };
      this.#questions.set(ticket, { frame, resolve: endWith(resolve), reject: endWith(reject) });
      this.send(frame);
    });
  }

  #isAlive() {
    this.#unheard = 0;
    this.#expectWithin(QUIET_BEFORE_PING, () => this.#ping());
  }

  #received(frame: FrameFromServer) {
    switch (frame[0]) {
      case "hello":
        this.live = true;
        this.#wait = FIRST_WAIT;
        this.#user.opened(frame);
        for (const question of this.#questions.values()) this.send(question.frame);
        break;
      case "doc":
      case "docs":
      case "result":
        this.#questions.get(frame[1])?.resolve(frame);
        break;
      case "error": {
        const [, ticket, code, message] = frame;
        const question = this.#questions.get(ticket);
        if (question) question.reject(new CloudError(code, message));
        else if (ticket === 0 && code === "unauthenticated") this.#user.refused();
        else this.#user.received(frame);
        break;
      }
      case "pong":
        // One that lay in a sleeping phone tells of long ago.
        if (Math.abs(Date.now() - this.#pingedAt) < PATIENCE_WITH_PING) this.#user.received(frame);
        break;
      case "ack":
      case "gap":
      case "part":
      case "snap":
      case "names":
      case "changes":
      case "notice":
        this.#user.received(frame);
    }
  }

  #ping() {
    this.#pingedAt = Date.now();
    this.send(["ping"]);
    this.#expectWithin(PATIENCE_WITH_PING + this.#unheard / SLOWEST_LINE);
  }

  /** Without a frame from the server in this time the socket counts as dead. */
  #expectWithin(milliseconds: number, otherwise = () => this.#drop()) {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(otherwise, milliseconds);
  }

  /** `spread`: a server that starts again asks its phones not to come all at once. */
  #drop(spread = 0) {
    const socket = this.#socket;
    if (!socket) return;
    this.#socket = undefined;
    socket.close();
    clearTimeout(this.#timer);
    const wasLive = this.live;
    this.live = false;
    this.#unheard = 0;
    if (!this.#ended) {
      const wait = this.#wait * (0.5 + Math.random() / 2) + spread * Math.random();
      this.#timer = setTimeout(() => this.open(), wait);
      this.#wait = Math.min(this.#wait * 2, LONGEST_WAIT);
    }
    if (wasLive) this.#user.lost();
  }
}
