import { createHash, randomBytes } from "node:crypto";

/** A secret for a cookie or a link. Only its hash is stored: who reads the database can't sign in with it. */
export const newToken = () => randomBytes(32).toString("base64url");
export const hashToken = (token: string) => createHash("sha256").update(token).digest("base64url");
