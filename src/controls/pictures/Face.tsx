import "./drawings.css";
import { drawSpeaker } from "./drawSpeaker.ts";

interface FaceProps {
  speaker: { readonly id: string; readonly gender?: string };
  /** In pixels; otherwise it fills its place. */
  size?: number;
}

/** Who speaks in a dialogue: the same face in every lesson. */
export const Face = ({ speaker, size }: FaceProps) => (
  <svg
    viewBox="0 0 48 48"
    width={size}
    height={size}
    className="face"
    aria-hidden="true"
    dangerouslySetInnerHTML={{ __html: drawSpeaker(speaker.id, speaker.gender) }}
  />
);
