import { Select } from "../../../controls/index.ts";
import { TIME_FILTERS, type TimeFilter } from "../../../rules/records/codes.ts";

const SPANS: Record<TimeFilter, string> = {
  today: "Today",
  currentWeek: "Current Week",
  lastWeek: "Last Week",
};

const SPAN_CHOICES = TIME_FILTERS.map((value) => ({ value, label: SPANS[value] }));

export interface SpanProps {
  span: TimeFilter;
  onSpan: (span: TimeFilter) => void;
}

export const SpanSelect = ({ span, onSpan }: SpanProps) => (
  <Select label="Time period" choices={SPAN_CHOICES} value={span} onChange={onSpan} />
);
