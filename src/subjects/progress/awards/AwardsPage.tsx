import type { PageProps } from "../../../journeys/pages.ts";
import { PageOfPerson } from "../../accounts/index.ts";
import { AwardsPanel } from "./AwardsPanel.tsx";

/** All awards of a person, on a page of its own. */
export const Page = ({ parameters: { uid = "" } }: PageProps) => (
  <PageOfPerson uid={uid}>{(profile) => <AwardsPanel profile={profile} />}</PageOfPerson>
);
