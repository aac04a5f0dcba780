import { Icon, type IconName } from "../../../controls/index.ts";
import { dayText, WEEKDAYS } from "../../../rules/calendar.ts";
import type { SupportUserDetails } from "../../../rules/support/supportDetails.ts";
import { dayAt } from "./askersClock.ts";
import {
  barsOf,
  formatUsageDuration,
  mostActiveDay,
  mostActiveHours,
  usageFigures,
  type UsageFigures,
} from "./figures.ts";
import styles from "./Usage.module.css";

const USAGE_ROWS: readonly (readonly [caption: string, IconName, (figures: UsageFigures) => string])[] = [
  ["lifetime usage", "clock", ({ lifetimeSeconds }) => formatUsageDuration(lifetimeSeconds)],
  ["daily average usage", "timer", ({ dailyAverage }) => formatUsageDuration(dailyAverage)],
  ["days used", "calendar-check", ({ daysUsed }) => String(daysUsed)],
  ["days active", "chart-line-up", ({ daysActivePercent }) => `${daysActivePercent}%`],
  ["days between usage", "swap", ({ daysBetweenUsage }) => daysBetweenUsage.toFixed(1)],
  ["account first used", "flag", ({ firstUsed }) => dayText(firstUsed)],
  ["most active time", "clock", mostActiveHours],
  ["most active day", "calendar-blank", (figures) => WEEKDAYS[mostActiveDay(figures)]!],
];

/** How much and when the person uses the app. */
export function Usage({ details, now }: { details: SupportUserDetails; now: number }) {
  const figures = usageFigures(details.usage, dayAt(now, details.timeZoneName));
  return (
    <>
      <section className={styles.figures}>
        {USAGE_ROWS.map(([caption, icon, valueOf]) => (
          <p key={caption}>
            <Icon name={icon} size="small" />
            <span>
              <b>{(figures && valueOf(figures)) || "-"}</b>
              {caption}
            </span>
          </p>
        ))}
      </section>
      {figures && (
        <>
          <Chart
            // Days begin at six.
            totals={[...figures.hourTotals.slice(6), ...figures.hourTotals.slice(0, 6)]}
            labels={["", "09:00", "12:00", "15:00", "18:00", "21:00", "00:00", "03:00"]}
            caption="Average time per hour in a day"
          />
          <Chart
            totals={figures.weekdayTotals}
            labels={WEEKDAYS.map((day) => day.slice(0, 3))}
            caption="Average time per day in a week"
          />
        </>
      )}
    </>
  );
}

interface ChartProps {
  totals: readonly number[];
  labels: readonly string[];
  caption: string;
}

const Chart = ({ totals, labels, caption }: ChartProps) => (
  <figure className={styles.chart}>
    <div className={styles.bars} aria-hidden="true">
      {barsOf(totals).map(({ height, kind }, index) => (
        <i key={index} className={styles[kind]} style={{ height }} />
      ))}
    </div>
    <div className={labels.length === totals.length ? styles.centred : styles.labels} aria-hidden="true">
      {labels.map((label) => (
        <span key={label}>{label}</span>
      ))}
    </div>
    <figcaption className="small">{caption}</figcaption>
  </figure>
);
