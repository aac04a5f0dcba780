import { AVATAR_IDS } from "../../rules/people/avatars.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import { drawAvatar } from "../avatars/drawAvatar.ts";
import { takingPauses } from "../limits/index.ts";
import type { Reaction } from "../reactions/reactions.ts";

async function idOf(drawing: string) {
  const pause = takingPauses();
  for (const id of AVATAR_IDS) {
    await pause();
    if (drawAvatar(id) === drawing) return id;
  }
  return undefined;
}

/** The first profiles hold a drawing. The choice takes its place; one that somebody made up goes. */
export const drawnFaces: Reaction = {
  name: "drawn-faces",
  follows: [userProfile],
  concerns: () => false,
  async react(documents, _, path) {
    const { avatar } = userProfile.fromCloud(documents.read(path));
    if (!avatar?.startsWith("<svg")) return;
    const id = await idOf(avatar);
    // Chosen anew meanwhile.
    if (documents.read(path)?.avatar !== avatar) return;
    const change = id ? userProfile.change("avatar", "set", id) : userProfile.change("avatar", "delete");
    await documents.put({ do: "update", path, changes: [change] });
  },
};
