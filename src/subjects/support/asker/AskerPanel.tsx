import { observer } from "mobx-react-lite";
import { useCallback, type ReactNode } from "react";
import { ERROR_TAGS } from "../../../cloud/errorReport.ts";
import { isCloudError } from "../../../cloud/errors.ts";
import {
  Bone,
  Chip,
  Empty,
  Icon,
  LevelFlag,
  Loading,
  NoConnection,
  type IconName,
} from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { dayText, timeText } from "../../../rules/calendar.ts";
import { supportUserDetails, type SupportUserDetails } from "../../../rules/support/supportDetails.ts";
import { DAY } from "../../../rules/time.ts";
import { AvatarOf } from "../../accounts/index.ts";
import { elapsedText } from "./askersClock.ts";
import { languageSubtags } from "./languageSubtags.ts";
import { localeNames } from "./localeNames.ts";
import { Location } from "./Location.tsx";
import { Usage } from "./Usage.tsx";
import styles from "./AskerPanel.module.css";

/** What support needs to know of the person whom it answers. */
export const AskerPanel = observer(function AskerPanel({ of }: { of: string }) {
  const { cloud, surroundings, clock } = useLearner();
  const describe = useCallback(
    () =>
      cloud.call("describePerson", of).then(
        (reply) =>
          supportUserDetails.fromCloud(reply, (fault) =>
            surroundings.reportError(ERROR_TAGS.asker, new Error(fault)),
          ),
        (error: unknown) => (isCloudError(error, "not-found") ? null : Promise.reject(error)),
      ),
    [cloud, surroundings, of],
  );
  const { value: details, knowledge, askAgain } = useAnswer(describe);
  if (knowledge === "loading") {
    return (
      <Loading>
        <div className="stack">
          <Bone height={72} />
          <Bone height={130} />
          <Bone height={200} />
        </div>
      </Loading>
    );
  }
  if (details === null) return <Empty title="Nothing to show" text="The account is gone." />;
  if (!details) return <NoConnection onRetry={askAgain} />;
  return <Details details={details} now={clock.now} />;
});

const UNKNOWN = "-";

function Details({ details, now }: { details: SupportUserDetails; now: number }) {
  const { userId, name, email, hskLevel, streak, streakDate, lastOnline } = details;
  const away = lastOnline === undefined ? 0 : now - lastOnline;
  return (
    <div className={styles.panel}>
      <header className={styles.head}>
        <AvatarOf uid={userId} size={56} />
        <div className="grow">
          <h2>{name || email || userId}</h2>
          <p className="small dim">{email ?? UNKNOWN}</p>
        </div>
        <p className={styles.seen}>
          <b>{lastOnline === undefined ? UNKNOWN : dayText(lastOnline, "d MMM")}</b>
          <span className={away >= 5 * DAY ? styles.off : styles.on}>{elapsedText(away)}</span>
        </p>
      </header>
      <p className="line">
        <LevelFlag level={hskLevel ?? 0} />
        <Chip icon="fire">{streak === undefined ? UNKNOWN : `${streak} days`}</Chip>
        <span className="tiny dim">
          {streakDate !== undefined && `${timeText(streakDate)} ${dayText(streakDate)}`}
        </span>
      </p>
      <p className="tiny dim">{userId}</p>
      <Location details={details} />
      <Device details={details} />
      <Preferences details={details} />
      <Usage details={details} now={now} />
    </div>
  );
}

const LONGEST_SHOWN_NAME = 27;

const Device = observer(function Device({ details }: { details: SupportUserDetails }) {
  const names = useLearner().use(languageSubtags).descriptions;
  const {
    deviceMaker,
    deviceModel = "",
    deviceName,
    systemName,
    systemVersion,
    appVersion,
    appBuild,
  } = details;
  const [language, region] = localeNames(details.systemLocale, names);
  const isLong = deviceName !== undefined && deviceName.length > LONGEST_SHOWN_NAME;
  const rows = {
    os: [deviceMaker, systemName, systemVersion].map((part) => part ?? UNKNOWN).join(" "),
    app: `${appVersion ?? UNKNOWN} (${appBuild ?? UNKNOWN})`,
    name: isLong ? `${deviceName.slice(0, 24)}...` : deviceName,
    language,
    region,
  };
  return (
    <Group icon="device-mobile" title={`${deviceMaker ?? UNKNOWN} ${deviceModel}`.trim()}>
      <Rows rows={rows} />
    </Group>
  );
});

/** In words; undefined stays unknown. */
const inWords = (value: boolean | undefined, yes = "on", no = "off") =>
  value === undefined ? undefined : value ? yes : no;

function Preferences({ details }: { details: SupportUserDetails }) {
  const { charSelection, darkMode, englishTitle, fontStyle, onboardingDone, autoStrokes } = details;
  const rows = {
    Chars: charSelection,
    Darkmode: darkMode,
    "English title": inWords(englishTitle),
    "Font style": fontStyle,
    Onboarding: inWords(onboardingDone, "done", "no"),
    "Auto strokes": inWords(autoStrokes),
  };
  return (
    <Group icon="sliders-horizontal" title="Preferences">
      <Rows rows={rows} atEnd />
    </Group>
  );
}

const Group = ({ icon, title, children }: { icon: IconName; title: string; children: ReactNode }) => (
  <section className={styles.group}>
    <h3>
      <Icon name={icon} />
      {title}
    </h3>
    {children}
  </section>
);

interface RowsProps {
  rows: Readonly<Record<string, string | undefined>>;
  atEnd?: boolean;
}

const Rows = ({ rows, atEnd }: RowsProps) => (
  <dl className={atEnd ? `${styles.rows} ${styles.atEnd}` : styles.rows}>
    {Object.entries(rows).map(([label, value]) => (
      <div key={label}>
        <dt>{label}</dt>
        <dd className={value === "on" || value === "done" ? styles.on : value === "off" ? styles.off : ""}>
          {value ?? UNKNOWN}
        </dd>
      </div>
    ))}
  </dl>
);
