import "./pictures.css";
import { useLevel } from "../look/LevelTheme.tsx";
import { useWiderThanPhone } from "../look/useWide.ts";
import wall from "./landscape-1.svg?raw";
import bamboo from "./landscape-2.svg?raw";
import terraces from "./landscape-3.svg?raw";
import dunes from "./landscape-4.svg?raw";
import river from "./landscape-5.svg?raw";
import blossom from "./landscape-6.svg?raw";
import peaks from "./landscape-7.svg?raw";

const LANDSCAPES = [wall, bamboo, terraces, dunes, river, blossom, peaks];

/** So often it fills the widest screens. An odd number: the one in the middle has the sun. */
const COPIES = 9;

/**
 * Drawn into the page, not as a picture file: its colours follow level and theme. Wide screens see more land, not a
 * larger one.
 */
function Landscape({ className }: { className: string }) {
  const drawing = LANDSCAPES[useLevel() - 1] ?? wall;
  const land = useWiderThanPhone() ? drawing.repeat(COPIES) : drawing;
  return (
    <div className={`land ${className}`} aria-hidden="true" dangerouslySetInnerHTML={{ __html: land }} />
  );
}

/** The level's landscape behind the top of a screen. Text over it belongs on the sky or on a card. */
export const Scene = ({ className = "" }: { className?: string }) => (
  <Landscape className={`scene ${className}`} />
);

/** The same landscape, faint, at the foot of a screen. */
export const Horizon = () => <Landscape className="horizon" />;
