import "./marks.css";
import { Icon } from "../icons/Icon.tsx";

/** The round check mark or cross beside a judged answer. */
export function AnswerMark({ right }: { right: boolean }) {
  return (
    <span className={right ? "mark" : "mark wrong"}>
      <Icon name={right ? "check" : "x"} bold label={right ? "Right" : "Wrong"} />
    </span>
  );
}
