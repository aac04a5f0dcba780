/** "Mon, Mar 3 2025", in English like all our texts. */
export function dateText(moment: number) {
  const [weekday, month, date, year] = new Date(moment).toDateString().split(" ");
  return `${weekday}, ${month} ${Number(date)} ${year}`;
}

/** "Sun, 09 Mar" */
export function shortDateText(moment: number) {
  const [weekday, month, date] = new Date(moment).toDateString().split(" ");
  return `${weekday}, ${date} ${month}`;
}
