import { observer } from "mobx-react-lite";
import { useState } from "react";
import { SettingsRow, showNotice } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";

const SWITCH_STAYS_ON = 3000;

/** Lets every screen introduce itself once more. */
export const GuidesReset = observer(function GuidesReset() {
  const { settings, preferences } = useLearner();
  const [running, setRunning] = useState(false);
  const { playedShowcase } = preferences.value;
  const anySeen = Object.values(playedShowcase).includes(true);

  function reset(on: boolean) {
    if (!on) return;
    setRunning(true);
    preferences.change({
      playedShowcase: Object.fromEntries(Object.keys(playedShowcase).map((tour) => [tour, false])),
    });
    showNotice("All screen guides have been reset");
    setTimeout(() => setRunning(false), SWITCH_STAYS_ON);
  }

  return (
    <SettingsRow
      titleText="Reset all screen guides"
      active={running || (settings.value.showScreenGuides && anySeen)}
      control={{ kind: "onOffSwitch", value: running, onChange: reset }}
    />
  );
});
