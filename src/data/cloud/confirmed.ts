import type { NewWrite } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { within } from "../../content/time.ts";
import type { Cloud } from "./cloud.ts";

/** So long a change may take on a weak connection. */
const PATIENCE = 15_000;

/**
 * Writes what a person must know about, such as who may read a text: done when the server has it, rejects otherwise.
 * Without a connection it would wait on the phone, while the page says that it is done: then nothing is written.
 */
export async function confirmed(cloud: Cloud, ...writes: NewWrite[]): Promise<void> {
  if (!cloud.online) throw new CloudError("unavailable");
  const { delivered } = cloud.write(...writes);
  const hasArrived = await within(
    delivered.then(() => true),
    PATIENCE,
  );
  if (!hasArrived) throw new CloudError("deadline-exceeded");
}
