import type { KeyboardEvent } from "react";

/** Safari ends the choice of a character before it tells of the key, but gives the key this code. */
const OF_CHINESE_KEYBOARD = 229;

/** While a Chinese keyboard offers characters, Enter chooses one of them and means nothing else. */
export const isEnter = ({ key, keyCode, nativeEvent }: KeyboardEvent) =>
  key === "Enter" && !nativeEvent.isComposing && keyCode !== OF_CHINESE_KEYBOARD;
