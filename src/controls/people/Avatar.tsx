import "./people.css";
import { Icon } from "../icons/Icon.tsx";
import { levelAttribute, useLevel, type Level } from "../look/LevelTheme.tsx";
import { Spinner } from "../pictures/Loading.tsx";
import { Photo } from "../pictures/Photo.tsx";
import { initialsOf } from "./initials.ts";

interface AvatarProps {
  /** Name, or e-mail address of someone without a name. Undefined while the person is being loaded. */
  name: string | undefined;
  /** Address of a photo or drawing. */
  picture?: string;
  /** Level of that person, for the colours. */
  level?: Level;
  /** 30 in lists, 60 in rows, 120 at the head of a profile. */
  size?: number;
  /** Quarter turns of the photo, against the clock. */
  quarterTurns?: number;
  /** Nobody is there to be loaded: a plain figure instead of a spinner. */
  nobody?: boolean;
}

/**
 * A person's photo or drawing; their initials when there is none, or it can't be had. The name stands beside
 * it, so it is not read aloud.
 */
export function Avatar({ name, picture, level, size = 60, quarterTurns = 0, nobody }: AvatarProps) {
  const here = useLevel();
  const turned = quarterTurns ? { transform: `rotate(${quarterTurns * -90}deg)` } : undefined;
  const content = () => {
    if (name === undefined) return nobody ? <Icon name="user" /> : <Spinner size={size / 2} />;
    const initials = initialsOf(name);
    const plain = initials ? <span style={turned}>{initials}</span> : <Icon name="user" />;
    return picture ? <Photo src={picture} style={turned} instead={plain} /> : plain;
  };
  return (
    <span
      className="avatar"
      data-level={levelAttribute(level ?? here)}
      aria-hidden="true"
      style={{ "--size": `${size}px` }}
    >
      {content()}
    </span>
  );
}
