export { Lines, type Payer } from "./lines.ts";
export { atOnceOrInTurn, inTurn, paidBy, takingPauses, whoPays } from "./turns.ts";
