import { CloudError } from "../../cloud/errors.ts";
import { callFrame, type Argument, type FunctionName, type Reply } from "../../cloud/functions.ts";
import { Connection } from "./connection.ts";

const ANSWER_TIMEOUT = 15_000;

/** Calls a function before the person's things on this phone can be opened, on a socket of its own. */
export async function askOnce<Name extends FunctionName>(
  connect: () => WebSocket,
  uid: string,
  name: Name,
  argument: Argument<Name>,
): Promise<Reply<Name>> {
  let refuse: (error: CloudError) => void = () => {};
  const refused = new Promise<never>((_, reject) => (refuse = reject));
  const connection = new Connection(connect, {
    hello: () => ["hello", crypto.randomUUID(), 1, uid],
    opened: () => {},
    received: () => {},
    lost: () => {},
    refused: () => refuse(new CloudError("unauthenticated")),
  });
  connection.open();
  try {
    const answer = connection.ask(callFrame(name, argument), ANSWER_TIMEOUT);
    return (await Promise.race([answer, refused]))[2] as Reply<Name>;
  } finally {
    connection.close();
  }
}
