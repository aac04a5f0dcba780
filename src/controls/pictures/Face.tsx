import "./drawings.css";
import { drawSpeaker } from "./speakers.ts";

/** Who speaks in a dialogue: the same face in every lesson. */
export const Face = ({ speaker }: { speaker: { readonly id: string; readonly gender?: string } }) => (
  <svg
    viewBox="0 0 48 48"
    className="face"
    aria-hidden="true"
    dangerouslySetInnerHTML={{ __html: drawSpeaker(speaker.id, speaker.gender) }}
  />
);
