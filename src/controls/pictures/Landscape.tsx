import "./pictures.css";
import { useLevel } from "../look/LevelTheme.tsx";
import wall from "./landscape-1.svg?raw";
import bamboo from "./landscape-2.svg?raw";
import terraces from "./landscape-3.svg?raw";
import dunes from "./landscape-4.svg?raw";
import river from "./landscape-5.svg?raw";
import blossom from "./landscape-6.svg?raw";
import peaks from "./landscape-7.svg?raw";

const LANDSCAPES = [wall, bamboo, terraces, dunes, river, blossom, peaks];

/** Drawn into the page, not as a picture file: its colours follow level and theme. */
function Landscape({ className }: { className: string }) {
  const drawing = LANDSCAPES[useLevel() - 1] ?? wall;
  return <div className={className} aria-hidden="true" dangerouslySetInnerHTML={{ __html: drawing }} />;
}

/** The level's landscape behind the top of a screen. Text over it belongs on the sky or on a card. */
export const Scene = ({ className = "" }: { className?: string }) => (
  <Landscape className={`scene ${className}`} />
);

/** The same landscape, faint, at the foot of a screen. */
export const Horizon = () => <Landscape className="horizon" />;
