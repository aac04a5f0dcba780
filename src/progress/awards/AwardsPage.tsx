import { Page as Frame } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { AwardsPanel } from "./AwardsPanel.tsx";
import { OfPerson } from "../../accounts/index.ts";

/** All awards of a person, on a page of its own. */
export const Page = ({ parameters: { uid = "" } }: PageProps) => (
  <OfPerson uid={uid}>
    {(profile) => (
      <Frame title={profile.name} landscape="foot" onBack={() => journeys().goBack()}>
        <AwardsPanel profile={profile} />
      </Frame>
    )}
  </OfPerson>
);
