import { gzipSync } from "node:zlib";
import type { FastifyInstance } from "fastify";
import {
  type DictionaryQuestion,
  questionAddress,
  DICTIONARY_QUESTIONS,
} from "../../cloud/dictionaryCalls.ts";
import { type Dictionary, DictionaryAnswers } from "../../rules/dictionary/index.ts";
import { DAY } from "../../rules/time.ts";
import { threadFor, turn, WorkBeside } from "../limits/index.ts";
import type { PersonOf } from "../person.ts";
import { admittedArgument } from "../rights/argument.ts";

/** A few dozen words, as a training asks for at once. */
const LONGEST_QUESTION = 6_000;
/** The longest takes less than a tenth of a second. */
const ANSWER_TIMEOUT = 10_000;

type Asked = readonly [name: DictionaryQuestion, asked: readonly unknown[]];

/** What the thread beside the server answers, packed. */
export function answersOf(dictionary: Dictionary) {
  const all = new DictionaryAnswers(dictionary);
  // Nobody who looks up a word waits for it.
  Array.from(all.gettingReady());
  const answer = (name: DictionaryQuestion) => async (values: readonly unknown[]) => {
    const method = all[name] as (...given: readonly unknown[]) => unknown;
    return gzipSync(JSON.stringify(await method.call(all, ...values)));
  };
  return Object.fromEntries(
    (Object.keys(DICTIONARY_QUESTIONS) as DictionaryQuestion[]).map((name) => [name, answer(name)]),
  );
}

/**
 * Answers phones that have no dictionary yet. A search takes some ten milliseconds, and what is typed decides how many: it
 * is done beside the server, or a few phones that search without end would make all others wait.
 */
export function answerQuestions(app: FastifyInstance, personOf: PersonOf) {
  const beside = new WorkBeside<Asked, Uint8Array>(threadFor("dictionary"), {
    patience: ANSWER_TIMEOUT,
    idle: DAY,
  });
  // The first phone would wait until it has read the dictionary.
  app.addHook("onListen", async () => void beside.ask(["levels", []]).catch(() => {}));
  app.addHook("onClose", async () => beside.close());
  /** Those to questions that are always the same. */
  const constantAnswers = new Map<string, Promise<Uint8Array>>();

  app.post<{ Params: { question: string }; Body: readonly unknown[] | null }>(
    questionAddress(":question"),
    { bodyLimit: LONGEST_QUESTION },
    async (request, reply) => {
      if (!personOf(request)) return reply.code(401).send({ error: "unauthenticated" });
      const name = request.params.question as DictionaryQuestion;
      if (!Object.hasOwn(DICTIONARY_QUESTIONS, name)) return reply.code(404).send({ error: "not-found" });
      const kinds = DICTIONARY_QUESTIONS[name];
      const values: unknown[] = [];
      try {
        for (const [index, kind] of kinds.entries())
          values.push(await admittedArgument(kind, request.body?.[index], name));
      } catch {
        return reply.code(400).send({ error: "invalid-argument" });
      }
      const answer = constantAnswers.get(name) ?? beside.ask([name, values]);
      if (kinds.length === 0 && !constantAnswers.has(name)) {
        constantAnswers.set(name, answer);
        answer.catch(() => constantAnswers.delete(name));
      }
      const bytes = await answer;
      await turn();
      return reply
        .headers({ "content-type": "application/json; charset=utf-8", "content-encoding": "gzip" })
        .send(Buffer.from(bytes));
    },
  );
}
