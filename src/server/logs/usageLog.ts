import type { FastifyInstance } from "fastify";
import { withoutSecrets } from "../../cloud/errorReport.ts";
import { MOST_EVENTS, USAGE_ADDRESS, USAGE_EVENT_NAMES } from "../../cloud/usageEvents.ts";
import { isData } from "../../rules/records/kinds.ts";
import type { DayLog } from "./dayLog.ts";

/** Known events with short words and numbers only, no matter who sends them. */
export function cleanEvents(events: unknown): object[] {
  if (!Array.isArray(events)) return [];
  return events.slice(0, MOST_EVENTS).flatMap((event: unknown) => {
    if (!isData(event)) return [];
    const name = USAGE_EVENT_NAMES.find((known) => known === event.name);
    if (!name) return [];
    const details = Object.entries(isData(event.details) ? event.details : {})
      .filter(([, value]) => typeof value === "string" || typeof value === "number")
      .slice(0, 5)
      .map(([key, value]) => [
        key.slice(0, 40),
        typeof value === "string" ? withoutSecrets(value, 60) : value,
      ]);
    return [{ name, ...Object.fromEntries(details) }];
  });
}

export function addUsage(app: FastifyInstance, log: DayLog) {
  app.post(USAGE_ADDRESS, { bodyLimit: 30_000 }, async (request, reply) => {
    const events = cleanEvents(request.body);
    if (events.length > 0) await log.write(events);
    return reply.code(204).send();
  });
}
