import { Frame } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { PersonView } from "./PersonView.tsx";

export const Page = ({ parameters: { uid = "" } }: PageProps) => (
  <Frame heading="Profile" landscape="top" onBack={() => journeys().goBack()}>
    <PersonView uid={uid} />
  </Frame>
);
