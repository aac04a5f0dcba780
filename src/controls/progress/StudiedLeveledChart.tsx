import "./studiedLeveledChart.css";
import { useState } from "react";
import { dayText } from "../../content/calendar.ts";

type WordsByDay = Readonly<Record<string, readonly string[]>>;

interface StudiedLeveledChartProps {
  /** By day, in the order in which the days are to be shown. */
  studiedByDay: WordsByDay;
  leveledByDay: WordsByDay;
}

/** Words from one line of the scale to the next. */
const STEP = 5;

/** How many words somebody studied on each day and how many rose a level, and below the words themselves. */
export function StudiedLeveledChart({ studiedByDay, leveledByDay }: StudiedLeveledChartProps) {
  const [touched, setTouched] = useState<string>();
  const days = Object.entries(studiedByDay).map(([day, studied]) => ({
    day,
    words: { studied, leveled: leveledByDay[day] ?? [] },
  }));
  const lines = Math.ceil(Math.max(0, ...days.map(({ words }) => words.studied.length)) / STEP);
  const release = () => setTouched(undefined);
  return (
    <figure className="day-chart" style={{ "--lines": Math.max(1, lines) }}>
      <figcaption>
        <b className="studied">Studied</b>
        <b className="leveled">Leveled</b>
      </figcaption>
      <div className="plot">
        <span>Words</span>
        <ol className="scale" aria-hidden="true">
          {Array.from({ length: lines + 1 }, (_, line) => (
            <li key={line}>{(lines - line) * STEP}</li>
          ))}
        </ol>
        <ol className="days">
          {days.map(({ day, words }) => (
            <li
              key={day}
              data-touched={day === touched}
              onPointerEnter={() => setTouched(day)}
              onPointerDown={() => setTouched(day)}
              onPointerLeave={release}
              onPointerUp={release}
              onPointerCancel={release}
            >
              {KINDS.map((kind) => (
                <i key={kind} className={kind} style={{ "--words": words[kind].length / STEP }}>
                  <b aria-label={`${words[kind].length} words ${kind}`}>{words[kind].length}</b>
                </i>
              ))}
              <time dateTime={day}>{day && dayText(day, "short")}</time>
            </li>
          ))}
        </ol>
        <span>Date</span>
      </div>
      {days.slice(1).map(({ day, words }) => (
        <section key={day}>
          <h3>{day && dayText(day, "short")}</h3>
          <div lang="zh-Hans">
            {KINDS.map((kind) => (
              <p key={kind}>
                {words[kind].map((word) => (
                  <b key={word} className={kind}>
                    {word}
                  </b>
                ))}
              </p>
            ))}
          </div>
        </section>
      ))}
    </figure>
  );
}

const KINDS = ["studied", "leveled"] as const;
