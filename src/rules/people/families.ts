/** People who learn together: one of them, the administrator, decides who belongs. */

import { flag, list, type Of, text } from "../records/kinds.ts";
import { field, recordAt } from "../records/record.ts";

export const family = recordAt("families/{id}", "Family", {
  administrator: field("user_id", text, ""),
  /** The administrator too. */
  members: field("family_users", list(text), []),
  /** Anyone who has the link can join: joinFamily.ts. The id of the family is its secret, and updateFamily.ts makes it. */
  inviteLinkOn: field("family_invite_link_on", flag, false),
});
export interface Family extends Of<typeof family> {}

export const MOST_FAMILY_MEMBERS = 100;
