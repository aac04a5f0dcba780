/**
 * Strangers share this server, and whoever causes something pays for it: first the person, then the crowd (all accounts
 * made on the same day and used at the same network), then the network. payer.ts says who that is. What each file protects:
 *
 *     turns, frames, shareRequests   everybody's turn in the one thread (fair queuing)
 *     rests                          the same from work that takes longer than anybody thought: whoever causes it has to rest
 *     reading                        the same from what comes in one go
 *     beside, threadFor              the thread itself from work that only people's texts measure
 *     memory                         the memory, from what is on its way and what nobody reads (backpressure)
 *     shareConnections               connections
 *     disk                           the disk (quotas)
 *     ledger                         what belongs to others: their lists, their rest, their mailboxes (rate limits)
 *     attempts, gate                 passwords and mailboxes
 *     eachAlone                      everybody from the one whose record is full or spoiled
 */
export { Attempts, tooMany, type Try } from "./attempts.ts";
export { type WorkerEvents, WorkBeside } from "./beside.ts";
export { aDay, Buckets } from "./buckets.ts";
export { shareConnections } from "./shareConnections.ts";
export { eachAlone } from "./eachAlone.ts";
export { Disk, freeSpace, KEPT_FOR_PROGRESS, watchFreeSpace } from "./disk.ts";
export { takeTurns } from "./frames.ts";
export { Gate } from "./gate.ts";
export { sendInPieces } from "./inPieces.ts";
export { type CostName, Ledger } from "./ledger.ts";
export { type Holder, Memory } from "./memory.ts";
export { isNewcomer, paidBy, type Payer, payerOf, SERVER, whoPays } from "./payer.ts";
export { networkOf } from "./network.ts";
export { readCalmly } from "./reading.ts";
export { shareRequests } from "./shareRequests.ts";
export { type Job, threadFor, type ThreadStart, type ThreadWord } from "./threadFor.ts";
export { eachInTurn, inTurn, takingPauses, turn, worked, onBehalfOf } from "./turns.ts";
