import { pushAccess } from "../../rules/people/notice.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import type { AccountListener, Accounts } from "../accounts/index.ts";
import type { Documents } from "../documents/index.ts";
import { keepProfile } from "./profileOfAccount.ts";

/** What follows from an account in the documents of its person. */
export function accountDocuments(
  accounts: Pick<Accounts, "get">,
  documents: Documents,
  reportError: (tag: string, error: unknown) => void,
): AccountListener {
  const notSaved = (tag: string) => (error: unknown) => reportError(tag, error);
  return {
    renewed: (uid) => void keepProfile(documents, accounts, uid).catch(notSaved("profile")),
    signedOut(uid) {
      const path = pushAccess.at(uid);
      if (documents.read(path) === null) return;
      documents
        .put({ do: "merge", path, data: pushAccess.part({ tokens: [] }) })
        .catch(notSaved("push-access"));
    },
    photoCame(uid, photoUrl) {
      const data = userProfile.part({ userId: uid, photoUrl });
      documents.put({ do: "merge", path: userProfile.at(uid), data }).catch(notSaved("photo"));
    },
  };
}
