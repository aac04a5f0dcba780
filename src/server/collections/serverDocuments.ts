/** Documents that only the server writes, and nobody else reads. */

import { address } from "../../rules/records/address.ts";

/** With what somebody uses the app, one entry for each model of a phone. */
export const deviceList = address("users/{uid}/private/info");
/** Somebody teaches classes. */
export const teaching = address("users/{uid}/private/teaching");
/** Students note here which classes of a teacher they are in. */
export const ownTeacher = address("users/{uid}/private/teaching/my_teachers/{teacher}");
/** The profile of somebody who has asked for the deletion of the account, until they come back or are gone. */
export const asideProfile = address("profiles_aside/{uid}");
/** Who was told already that these people follow them. */
export const toldFollowers = address("told_follows/{uid}");
/** Who was told already that they may read a text. */
export const toldReaders = address("told_readers/{text}");
/** In whose lists a text stands. Needed until these are right: the reaction "text-lists" deletes it. */
export const rowHolders = address("shared_rows/{text}");
/** Seals a person's things on their phones. */
export const deviceKey = address("device_keys/{uid}");
/** Whose documents are being removed. */
export const leavingPerson = address("leaving/{uid}");
export const reminderPlan = address("reminders/{uid} {kind}");
/** Notices on their way. */
export const untoldNotice = address("untold/{uid} {id}");
