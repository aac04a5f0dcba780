import react from "@vitejs/plugin-react";
import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";

const launchOptions = { executablePath: process.env.CHROMIUM || "/usr/bin/chromium" };

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: "unit",
          // A busy machine with two cores takes its time; a fault still shows as one.
          testTimeout: 300_000,
          hookTimeout: 300_000,
          expect: { poll: { timeout: 60_000 } },
          include: ["{src,tools,tests}/**/*.test.ts"],
        },
      },
      {
        plugins: [react()],
        // Finds all packages before the first test: one that is found later reloads the page amid the tests.
        optimizeDeps: { entries: ["src/app/main.tsx", "src/**/*.test.tsx"] },
        test: {
          name: "component",
          testTimeout: 300_000,
          expect: { poll: { timeout: 60_000 } },
          include: ["src/**/*.test.tsx"],
          browser: {
            enabled: true,
            connectTimeout: 180_000,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions }),
            instances: [{ browser: "chromium", viewport: { width: 390, height: 844 } }],
          },
        },
      },
    ],
  },
});
