import { useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";

/** Names a word in the learner's script, or in both: "学习 | 學習". For components inside `observer`. */
export function useWordText() {
  const { showBoth } = useLearner().settings.value;
  const { traditionalOf } = useChineseWriting();
  return (simplified: string, traditional?: string) => {
    const other = traditional ?? traditionalOf?.(simplified) ?? simplified;
    const [first, second] = traditionalOf ? [other, simplified] : [simplified, other];
    return showBoth && first !== second ? `${first} | ${second}` : first;
  };
}
