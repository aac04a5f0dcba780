export const WAITING_FOR_LINE = "Waiting for the connection …";

/** Until then nobody wonders why the button still turns. */
const UNNOTICED = 4000;

/** On a dead line it takes long until an answer fails to come: whoever waits reads why. */
export function sayingWhy<Answer>(answer: Promise<Answer>, say: () => void): Promise<Answer> {
  const timer = setTimeout(say, UNNOTICED);
  return answer.finally(() => clearTimeout(timer));
}
