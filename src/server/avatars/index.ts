import type { FastifyInstance } from "fastify";
import { AVATARS_ADDRESS } from "../../cloud/uploads.ts";
import { isAvatarId } from "../../rules/people/avatars.ts";
import { drawAvatar } from "./drawAvatar.ts";

const YEAR = 31_536_000;

/** Draws the people whom learners choose as their picture. */
export function addAvatars(app: FastifyInstance) {
  app.get<{ Params: { id: string } }>(`${AVATARS_ADDRESS}:id`, ({ params: { id } }, reply) => {
    if (!isAvatarId(id)) return reply.code(404).send({ error: "not-found" });
    reply.header("cache-control", `public, max-age=${YEAR}`);
    return reply.type("image/svg+xml").send(drawAvatar(id));
  });
}
