import { expect, test } from "vitest";
import { readSettings } from "./serverSettings.ts";

test("settings have defaults, and an empty one counts as not set", () => {
  const settings = readSettings({ PORT: "", ADMIN_EMAIL: "Ann@Example.org" });
  expect(settings).toMatchObject({
    port: 8080,
    host: "127.0.0.1",
    publicUrl: "http://localhost:8080",
    adminEmail: "ann@example.org",
  });
});

test("every wrong setting is named", () => {
  const wrong = {
    PORT: "70000",
    PUBLIC_URL: "vexilo.example.org",
    ADMIN_EMAIL: "ann",
    CERTIFICATE: "/no/file",
    GOOGLE_CLIENT_ID: "id without a secret",
  };
  let message = "";
  try {
    readSettings(wrong);
  } catch (error) {
    message = String(error);
  }
  for (const name of Object.keys(wrong)) expect(message).toContain(name);
});
