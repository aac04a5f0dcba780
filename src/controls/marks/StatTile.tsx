import "./marks.css";
import type { Known } from "../../learner/knowledge.ts";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { Amount } from "../pictures/Loading.tsx";

interface StatTileProps {
  value: Known<number>;
  label: string;
  icon?: IconName;
  /** Of how many: "12 / 300". */
  suffix?: string;
  big?: boolean;
}

/** One figure of a learner's progress. */
export function StatTile({ value, label, icon, suffix, big }: StatTileProps) {
  return (
    <div className={big ? "figure big" : "figure"}>
      {icon && <Icon name={icon} filled />}
      <div className="grow">
        <p className="number">
          <Amount value={value} />
          {suffix && <span className="dim"> / {suffix}</span>}
        </p>
        <p className="small dim">{label}</p>
      </div>
    </div>
  );
}
