import { randomBytes } from "node:crypto";
import { lastSegment } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { sharedProfile } from "../../rules/people/profiles.ts";
import type { CloudFunction } from "../functionContext.ts";

/** The id in links to a profile. It is made once, and says nothing of the person. */
export const shareProfile: CloudFunction<"shareProfile"> = async (uid, { accounts, documents }) => {
  if (!accounts.isHere(uid)) throw new CloudError("not-found");
  const [link] = documents.find({ collection: sharedProfile.collection(), where: [["user_id", "==", uid]] });
  if (link) return lastSegment(link.path);
  const id = randomBytes(9).toString("hex");
  await documents.put({ do: "set", path: sharedProfile.at(id), data: { user_id: uid } });
  return id;
};
