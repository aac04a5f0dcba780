import { CloudError } from "../../cloud/errors.ts";
import { type Kind, tellLog } from "../../rules/records/kinds.ts";
import { takingPauses } from "../limits/index.ts";
import { admitted } from "./admitted.ts";

/** Also where only an entry of a list is spoiled: left out, it would be lost without a word. */
const refuse = (): never => {
  throw new CloudError("invalid-argument");
};

/** What the app says to a function, or asks the dictionary. `name`: of what it is for. */
export async function admittedArgument<T>(kind: Kind<T>, sent: unknown, name: string): Promise<T> {
  // It may be a whole text.
  const pause = takingPauses();
  const value = admitted(kind.shape, sent, name, tellLog);
  await pause();
  const argument = kind.read(value, "cloud", refuse);
  return argument === undefined ? refuse() : argument;
}
