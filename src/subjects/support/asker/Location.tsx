import { observer } from "mobx-react-lite";
import { Icon, LevelTheme, Scene } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { SupportUserDetails } from "../../../rules/support/supportDetails.ts";
import { timeAt, zoneText, type LocalTime } from "./askersClock.ts";
import { countryName } from "./localeNames.ts";
import styles from "./Location.module.css";

/** Where the person is, as far as the language of their phone tells, and whether it is night over there. */
export const Location = observer(function Location({ details }: { details: SupportUserDetails }) {
  const {
    locationPrimary,
    locationSecondary,
    locationDetail,
    timeZoneName: zone,
    lastOnline,
    hskLevel,
  } = details;
  const { now } = useLearner().clock;
  const here = zone === undefined ? undefined : timeAt(now, zone);
  const last = zone === undefined || lastOnline === undefined ? undefined : timeAt(lastOnline, zone);
  const places = [countryName(locationPrimary), locationSecondary, locationDetail].filter(Boolean);
  return (
    <LevelTheme level={hskLevel ?? 0}>
      <section className={styles.there} data-theme={here?.isNight ? "dark" : "light"} aria-label="Location">
        <Scene className={styles.scene} />
        <p className={styles.place}>
          <Icon name="map-pin" size="small" filled />
          {places.join(", ") || "-"}
          <span>{zone ? zoneText(zone) : "-"}</span>
        </p>
        <div className={styles.clocks}>
          <Clock moment={here} caption="Current local time" sky />
          <Clock moment={last} caption="Last used local time" />
        </div>
      </section>
    </LevelTheme>
  );
});

interface ClockProps {
  moment: LocalTime | undefined;
  caption: string;
  sky?: boolean;
}

const Clock = ({ moment, caption, sky }: ClockProps) => (
  <p>
    <b>
      {moment?.time ?? "-"} {sky && moment && <Icon name={moment.isNight ? "moon" : "sun"} filled />}
    </b>
    {moment?.date ?? "-"}
    <br />
    {caption}
  </p>
);
