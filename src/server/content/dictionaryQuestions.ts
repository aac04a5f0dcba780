import type { FastifyInstance } from "fastify";
import { promisify } from "node:util";
import { gzip } from "node:zlib";
import { type Question, questionAddress, QUESTIONS } from "../../cloud/dictionaryCalls.ts";
import type { DictionaryAnswers } from "../../rules/dictionary/index.ts";
import type { PersonOf } from "../person.ts";
import { admittedArgument } from "../rights/argument.ts";
import { inTurn, payerOf, networkOf, takingPauses, turn } from "../limits/index.ts";

/** A few dozen words, as a training asks for at once. Each takes a moment of everybody's time. */
const LONGEST_QUESTION = 6_000;

/** Words that are looked up before others have their turn. */
const LOOKUPS_AT_ONCE = 50;

const pack = promisify(gzip);

interface QuestionNeeds {
  answers(): DictionaryAnswers;
  readonly personOf: PersonOf;
}

/** Answers phones that have no dictionary yet. */
export function answerQuestions(app: FastifyInstance, { answers, personOf }: QuestionNeeds) {
  /** Those to questions that are always the same. */
  const known = new Map<string, Promise<Buffer>>();

  const answer = async (name: Question, [first, ...rest]: readonly unknown[]) => {
    const all = answers();
    const method = all[name] as (...given: readonly unknown[]) => unknown;
    if (!Array.isArray(first)) return method.call(all, first, ...rest);
    const pause = takingPauses();
    const found: unknown[] = [];
    for (let at = 0; at < first.length; at += LOOKUPS_AT_ONCE) {
      found.push(...(method.call(all, first.slice(at, at + LOOKUPS_AT_ONCE), ...rest) as unknown[]));
      await pause();
    }
    return found;
  };
  const packed = async (name: Question, asked: readonly unknown[]) =>
    pack(JSON.stringify(await answer(name, asked)));

  app.post<{ Params: { question: string }; Body: readonly unknown[] | null }>(
    questionAddress(":question"),
    { bodyLimit: LONGEST_QUESTION },
    async (request, reply) => {
      const person = personOf(request);
      if (!person) return reply.code(401).send({ error: "unauthenticated" });
      const name = request.params.question as Question;
      if (!Object.hasOwn(QUESTIONS, name)) return reply.code(404).send({ error: "not-found" });
      const kinds = QUESTIONS[name];
      const asked: unknown[] = [];
      try {
        for (const [index, kind] of kinds.entries())
          asked.push(await admittedArgument(kind, request.body?.[index], name));
      } catch {
        return reply.code(400).send({ error: "invalid-argument" });
      }
      const payer = payerOf(person, networkOf(request.ip));
      const sent =
        known.get(name) ??
        new Promise<Buffer>((resolve, reject) =>
          inTurn(() => void packed(name, asked).then(resolve, reject), payer),
        );
      if (kinds.length === 0) known.set(name, sent);
      const found = await sent;
      await turn();
      return reply
        .headers({ "content-type": "application/json; charset=utf-8", "content-encoding": "gzip" })
        .send(found);
    },
  );
}
