import { CloudError } from "../../cloud/errors.ts";
import type { Learner } from "../../learner/learner.ts";
import { givenName, profilePicture, userProfile } from "../../rules/people/profiles.ts";

/**
 * Has this person not yet told about themselves? True only when the answers are known to be missing: a learner
 * whose settings could not be read is no newcomer.
 */
export function lacksFirstAnswers({ settings }: Learner): boolean {
  const { onboardingCompleted, favoriteCategories, birthday } = settings.value;
  return settings.knowledge === "known" && !(onboardingCompleted && favoriteCategories && birthday);
}

/** Asks the server, so the app opens meanwhile: the phone may not have heard yet what was answered elsewhere. */
export async function lacksNameOrPicture({ uid, cloud, surroundings }: Learner): Promise<boolean> {
  const document = await surroundings.ask(async () => {
    if (!cloud.online) throw new CloudError("unavailable");
    return cloud.read(userProfile.at(uid));
  });
  const profile = userProfile.fromCloud(document);
  return givenName(profile) === "" || profilePicture(profile).type === "none";
}
