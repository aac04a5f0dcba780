import { Readable } from "node:stream";
import type { FastifyError, FastifyInstance } from "fastify";
import { CloudError, isCloudError } from "../../cloud/errors.ts";
import { FILE_KINDS, type FileKind } from "../../cloud/uploads.ts";
import { isOwnSite } from "../accounts/index.ts";
import { Gate, payerOf, networkOf } from "../limits/index.ts";
import type { PersonOf } from "../person.ts";
import { Files, isPlainName, type FileStorage } from "./files.ts";

export type { Files } from "./files.ts";

interface FilesNeeds extends FileStorage {
  readonly publicUrl: string;
  readonly personOf: PersonOf;
  readonly reportError: (tag: string, error: unknown) => void;
}

const UPLOADS_OF_A_CROWD = 20;
const YEAR = 365 * 24 * 3600;

/** Uploads with limits, and downloads. Needs @fastify/static on the same server. */
export function openFiles(app: FastifyInstance, needs: FilesNeeds): Files {
  const { personOf, publicUrl } = needs;
  const files = new Files(needs);
  const uploads = new Gate(UPLOADS_OF_A_CROWD);

  void app.register(async (routes) => {
    routes.addContentTypeParser("application/octet-stream", (_, picture, done) => done(null, picture));
    routes.addHook("onRequest", async (request) => {
      if (!personOf(request)) throw new CloudError("unauthenticated");
      if (!isOwnSite(request.headers, publicUrl)) throw new CloudError("permission-denied");
    });
    routes.setErrorHandler<FastifyError>((error, request, reply) => {
      if (isCloudError(error)) return reply.code(400).send({ error: error.code });
      // Broken off.
      if (error.statusCode !== undefined || request.socket.destroyed) return reply.send(error);
      needs.reportError("upload", error);
      return reply.code(400).send({ error: "internal" });
    });
    for (const kind of Object.keys(FILE_KINDS) as FileKind[]) {
      routes.post<{ Querystring: { of?: unknown } }>(`/api/files/${kind}`, async (request) => {
        const person = personOf(request)!;
        const { body } = request;
        if (!(body instanceof Readable)) throw new CloudError("invalid-argument");
        const { of = person.uid } = request.query;
        const isAnswer = kind === "chat_images" && person.role === "admin";
        if (of !== person.uid && !(isAnswer && typeof of === "string" && isPlainName(of))) {
          throw new CloudError("permission-denied");
        }
        const payer = payerOf(person, networkOf(request.ip));
        return {
          path: await uploads.pass(payer.crowd, () => files.add(kind, of, body, { person, payer })),
        };
      });
    }
  });

  app.get<{ Params: { kind: string; uid: string; name: string } }>(
    "/api/files/:kind/:uid/:name",
    (request, reply) => {
      const { kind, uid, name } = request.params;
      const person = personOf(request);
      const may =
        Object.hasOwn(FILE_KINDS, kind) &&
        person &&
        (uid === person.uid || person.role === "admin" || (kind === "user_images" && files.isShown(uid)));
      if (!may || ![uid, name].every(isPlainName)) {
        return reply.code(404).send({ error: "not-found" });
      }
      reply.headers({
        "x-content-type-options": "nosniff",
        "content-security-policy": "sandbox",
        // A name is never used twice. A proxy in between must not hand it on to somebody who may not see it.
        "cache-control": `private, max-age=${YEAR}, immutable`,
      });
      return reply.sendFile(`${kind}/${uid}/${name}`, files.folder, { cacheControl: false });
    },
  );
  return files;
}
