import "./progress.css";
import "./studiedLeveledChart.css";
import { useState, type ReactNode } from "react";
import { dayText, weekdayText } from "../../rules/calendar.ts";
import type { WordsByDay } from "../../rules/study/dayProgress.ts";
import { useChineseWriting } from "../chinese/chineseWriting.ts";
import { MoreButton } from "../surfaces/Collapsible.tsx";

interface StudiedLeveledChartProps {
  /** By day, in the order in which the days are to be shown. */
  studiedByDay: WordsByDay;
  leveledByDay: WordsByDay;
  /** Beside the legend, such as the choice of the week. */
  children?: ReactNode;
}

/** The highest bar stands for a multiple of it. */
const STEP = 5;
/** So many words of each day stand below the bars until somebody asks for all: what follows stays in reach. */
const FIRST_WORDS = 5;

/** How many words somebody studied on each day and how many rose a level, and below the words themselves. */
export function StudiedLeveledChart({ studiedByDay, leveledByDay, children }: StudiedLeveledChartProps) {
  const { lang, toPreferredScript } = useChineseWriting();
  const days = Object.entries(studiedByDay).map(([day, studied]) => ({
    day,
    words: { studied, leveled: leveledByDay[day] ?? [] },
    all: [...new Set([...studied, ...(leveledByDay[day] ?? [])])],
  }));
  const [showsAll, setShowsAll] = useState(false);
  const most = Math.max(0, ...days.map(({ words }) => words.studied.length));
  const full = Math.max(1, Math.ceil(most / STEP)) * STEP;
  const height = (words: readonly string[]) => `${(100 * words.length) / full}%`;
  /** Not lower than the number in the bar before it. */
  const studiedHeight = ({ studied, leveled }: Readonly<Record<"studied" | "leveled", readonly string[]>>) =>
    leveled.length > 0 ? `max(${height(studied)}, var(--number))` : height(studied);
  return (
    <figure className="day-chart">
      <figcaption className="legend">
        <span className="studied-words">Studied</span>
        <span className="leveled-words">Leveled</span>
        {children}
      </figcaption>
      <ol>
        {days.map(({ day, words }) => (
          <li
            key={day}
            aria-label={`${weekdayText(day)}: ${words.studied.length} words studied, ${words.leveled.length} leveled`}
          >
            <span className="day-bars">
              {words.studied.length > 0 && (
                <b style={{ bottom: studiedHeight(words) }}>{words.studied.length}</b>
              )}
              <i className="studied-words" style={{ height: studiedHeight(words) }} />
              <i className="leveled-words" style={{ height: height(words.leveled) }}>
                {words.leveled.length > 0 && words.leveled.length}
              </i>
            </span>
            <time className="weekday" dateTime={day}>
              {weekdayText(day).slice(0, 3)}
            </time>
          </li>
        ))}
      </ol>
      {most === 0 && <p className="small dim">No words were studied in this time</p>}
      {days
        .filter(({ words }) => words.studied.length > 0)
        .map(({ day, words, all }) => (
          <section key={day}>
            <h3>{dayText(day, "d MMM")}</h3>
            <p lang={lang}>
              {(showsAll ? all : all.slice(0, FIRST_WORDS)).map((word) => (
                <b key={word} className={words.leveled.includes(word) ? "leveled-words" : "studied-words"}>
                  {toPreferredScript(word)}
                </b>
              ))}
            </p>
          </section>
        ))}
      {days.some(({ all }) => all.length > FIRST_WORDS) && (
        <MoreButton open={showsAll} what="words" onClick={() => setShowsAll(!showsAll)} />
      )}
    </figure>
  );
}
