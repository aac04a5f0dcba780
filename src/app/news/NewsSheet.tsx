/*
 * Shows the news of an update as a sheet: a title with sparks, the features, and the fixes if
 * there are any. `NewsSheet` only displays what `newsSince` has picked and keeps its own open
 * state. `Burst` takes its randomness from the same `random` that is passed in, and draws its
 * sparks once.
 */
import { useState } from "react";
import { Button, Chip, Icon, LevelTheme, Sheet } from "../../controls/index.ts";
import type { News } from "./news.ts";
import styles from "./news.module.css";

interface NewsSheetProps {
  news: News;
  random: () => number;
  onClose: () => void;
}

/** After an update: what the new version brings. */
export function NewsSheet({ news: { features, fixes }, random, onClose }: NewsSheetProps) {
  const [open, setOpen] = useState(true);
  // Both the sheet's own closing and the Continue button come through here. `onClose` settles the
  // promise that `show` in openingSheet.ts handed out, so whoever awaits the sheet goes on only
  // after this.
  const close = () => {
    setOpen(false);
    onClose();
  };
  // Titles and fix texts serve as React keys, so they must differ within one list. Levels go round
  // from 1 to 7: the eighth feature, index 7, gets level 1 again.
  return (
    <Sheet
      open={open}
      onClose={close}
      title="What is new in Vexilo"
      titleHidden
      foot={
        <Button wide onClick={close}>
          Continue
        </Button>
      }
    >
      <h2 className={styles.title}>
        What is new in
        <br />
        Vexilo
        <Burst random={random} />
      </h2>
      {features.map(({ title, labels, description, icon }, index) => (
        <LevelTheme key={title} level={(index % 7) + 1}>
          <div className={styles.feature}>
            <span className={styles.tile}>
              <Icon name={icon} bold />
            </span>
            <div>
              <h3>
                {title}
                {labels.map((label) => (
                  <Chip key={label} kind="on">
                    {label}
                  </Chip>
                ))}
              </h3>
              <p>{description}</p>
            </div>
          </div>
        </LevelTheme>
      ))}
      {fixes.length > 0 && (
        <>
          <h3 className={styles.fixes}>Bug fixes</h3>
          <ul className={styles.fixes}>
            {fixes.map((fix) => (
              <li key={fix}>
                <Chip>Fixed</Chip>
                <span>{fix}</span>
              </li>
            ))}
          </ul>
        </>
      )}
    </Sheet>
  );
}

const PARTICLES = Array.from({ length: 17 }, (_, particle) => particle);
/**
 * Dealt out in turn by `particle % 3`: of the 17 sparks, six take 400 ms, six 800 ms and five 1200
 * ms.
 */
const DURATIONS = [400, 800, 1200];

/** Small sparks around the title, once. */
function Burst({ random }: Pick<NewsSheetProps, "random">) {
  // Drawn in the state initializer, so a new render keeps the sparks where they are instead of
  // scattering them again.
  const [sparks] = useState(() =>
    PARTICLES.map((particle) => {
      // With `random` between 0 and 1, a spark ends 15 to 35 pixels from the centre. At 0.5 and an
      // angle of 0 that is x = 25px, y = 0px.
      const reach = 15 + 20 * random();
      const angle = 2 * Math.PI * random();
      return {
        "--x": `${reach * Math.cos(angle)}px`,
        "--y": `${reach * Math.sin(angle)}px`,
        "--size": 0.6 + 0.4 * random(),
        animationDuration: `${DURATIONS[particle % 3]}ms`,
      };
    }),
  );
  return (
    <span className={styles.burst} aria-hidden="true">
      {PARTICLES.map((particle) => (
        <i key={particle} style={sparks[particle]} />
      ))}
    </span>
  );
}
