export { type Heard, WorkBeside } from "./beside.ts";
export { Gate } from "./gate.ts";
export type { Payer } from "./lines.ts";
export { Room, type Holder } from "./room.ts";
export { atOnceOrInTurn, inTurn, paidBy, takingPauses, whoPays } from "./turns.ts";
