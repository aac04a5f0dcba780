import { register } from "node:module";
import { availableParallelism } from "node:os";
import { defineConfig, devices } from "@playwright/test";

register("./tests/support/rawTexts.mjs", import.meta.url);

const port = Number(process.env.TEST_PORT ?? 8093);
const address = `http://127.0.0.1:${port}`;

export default defineConfig({
  testDir: "tests",
  testMatch: "*.spec.ts",
  fullyParallel: true,
  // A small or busy machine takes its time; a fault still shows as one.
  timeout: 240_000,
  expect: { timeout: 60_000 },
  // Beside each browser its server needs room.
  workers: Math.ceil(availableParallelism() / 2),
  reporter: "list",
  outputDir: "build/test-results",
  use: {
    ...devices["Pixel 7"],
    baseURL: address,
    // What isn't there by then won't come: the test ends and says so.
    actionTimeout: 60_000,
    // Else the app's question for it lies over every first page.
    permissions: ["notifications"],
    trace: "retain-on-failure",
    contextOptions: { reducedMotion: "reduce" },
    launchOptions: { executablePath: process.env.CHROMIUM || "/usr/bin/chromium" },
  },
  webServer: {
    command: "node build/server/main.js",
    url: address,
    env: { PORT: String(port), DATA: `build/test-data-${port}`, ADMIN_EMAIL: "root@example.org" },
  },
});
