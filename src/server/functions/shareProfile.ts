import { randomBytes } from "node:crypto";
import { CloudError } from "../../cloud/errors.ts";
import { lastSegment } from "../../cloud/documents.ts";
import type { CloudFunction } from "../functionContext.ts";

/** The id in links to a profile. It is made once, and says nothing of the person. */
export const shareProfile: CloudFunction<"shareProfile"> = async (uid, { accounts, documents }) => {
  if (!accounts.get(uid)) throw new CloudError("not-found");
  const collection = "shared_profiles";
  const [link] = documents.find({ collection, where: [["user_id", "==", uid]] });
  if (link) return lastSegment(link.path);
  const id = randomBytes(9).toString("hex");
  await documents.put({ do: "set", path: `${collection}/${id}`, data: { user_id: uid } });
  return id;
};
