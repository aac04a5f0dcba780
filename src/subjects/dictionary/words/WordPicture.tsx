import type { WordIcon } from "../../../rules/words/words.ts";

interface WordPictureProps {
  icon: WordIcon;
  size?: number;
  className?: string | undefined;
}

/** A drawing from outside is shown as a picture: scripts in it then never run. */
export const WordPicture = ({ icon: { svg, definition }, size = 80, className }: WordPictureProps) => (
  <img
    className={className}
    src={`data:image/svg+xml,${encodeURIComponent(svg)}`}
    alt={definition}
    width={size}
    height={size}
  />
);
