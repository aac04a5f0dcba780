import { createHash } from "node:crypto";
import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { brotliCompressSync, gzipSync } from "node:zlib";
import react from "@vitejs/plugin-react";
import { build, defineConfig, type Plugin, type Rolldown } from "vite";

/** Names of languages: large, and no learner needs them. */
const FOR_SUPPORT = /\/registry-[^/]*\.json$/;

const SHARED_FILES = [
  // Seldom changes: phones keep it when the app is updated.
  { name: "react", test: /node_modules\/(react|react-dom|scheduler|mobx)\// },
  { name: "start", tags: ["$initial" as const] },
  { name: "common", minShareCount: 10 },
  // Choices with a list are large, and few pages have one.
  { name: "controls", minShareCount: 2, test: /src\/controls\/(?!fields)/ },
  {
    name: "learning",
    minShareCount: 2,
    test: /src\/(rules|learner|journeys|subjects\/(dictionary|exercises))\//,
  },
];

/** What several pages need lies in few files: asking for sixty small ones takes seconds on a slow line. */
function fewFiles(): Plugin {
  const codeSplitting = { includeDependenciesRecursively: false, groups: SHARED_FILES };
  return {
    name: "few-files",
    apply: (_, env) => env.command === "build" && !env.isSsrBuild,
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting } } } }),
  };
}

function hashOf(bundle: Rolldown.OutputBundle) {
  const hash = createHash("sha256");
  for (const part of Object.values(bundle)) hash.update(part.type === "chunk" ? part.code : part.source);
  return hash.digest("hex").slice(0, 12);
}

/** The page says what was built, so that open apps know when the server has something else. */
function namedBuild(): Plugin {
  return {
    name: "named-build",
    apply: (_, env) => env.command === "build" && !env.isSsrBuild,
    generateBundle: {
      order: "post",
      handler(_, bundle) {
        const page = bundle["index.html"];
        if (page?.type !== "asset") return this.error("The page is missing");
        page.source = String(page.source).replace(
          'name="build" content=""',
          `name="build" content="${hashOf(bundle)}"`,
        );
      },
    },
  };
}

/** Builds the service worker last: it holds the list of all files that the page needs. */
function offlineWorker(): Plugin {
  return {
    name: "offline-worker",
    apply: (_, env) => env.command === "build" && !env.isSsrBuild,
    async writeBundle(options, bundle) {
      const files = [
        "/index.html",
        ...Object.keys(bundle)
          .filter((file) => !file.endsWith(".html") && !FOR_SUPPORT.test(file))
          .map((file) => `/${file}`),
      ];
      await build({
        configFile: false,
        logLevel: "warn",
        define: {
          __FILES__: JSON.stringify(files),
          __VERSION__: JSON.stringify(hashOf(bundle)),
        },
        build: {
          outDir: options.dir!,
          emptyOutDir: false,
          copyPublicDir: false,
          lib: {
            entry: "src/app/offline.worker.ts",
            formats: ["iife"],
            name: "offline",
            fileName: () => "offline.js",
          },
        },
      });
    },
  };
}

/** What the authors of data, fonts and packages ask for: their names and licences, on a page of the app. */
const LICENCES = [
  "NOTICE",
  ...["MIT", "Apache-2.0", "Unicode"].map((name) => `data/licences/${name}.txt`),
  "data/dictionary/ARPHICPL.TXT",
  "node_modules/@fontsource-variable/onest/LICENSE",
  "node_modules/lxgw-wenkai-screen-webfont/OFL.txt",
  "node_modules/@dicebear/core/LICENSE",
];

function noticePage(): Plugin {
  const escaped = (text: string) => text.replaceAll("&", "&amp;").replaceAll("<", "&lt;");
  return {
    name: "notice-page",
    apply: (_, env) => env.command === "build" && !env.isSsrBuild,
    // Vite collects the licences of all packages in the bundle; ours go before them.
    config: () => ({ build: { license: { fileName: "notice.html" } } }),
    generateBundle: {
      order: "post",
      handler(_, bundle) {
        const page = bundle["notice.html"];
        if (page?.type !== "asset") return this.error("The licences of the packages are missing");
        const texts = [...LICENCES.map((file) => readFileSync(file, "utf8")), String(page.source)];
        page.source = `<!doctype html><html lang="en"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><title>Made with the work of others</title>
<style>:root { color-scheme: light dark }
  body { max-width: 600px; margin: auto; padding: 8px 20px 40px; font: 0.9375rem/1.5 system-ui, sans-serif }
  p { white-space: pre-wrap; overflow-wrap: anywhere }</style>
${texts.map((text) => `<p>${escaped(text.trim())}</p>`).join("\n<hr>\n")}</html>`;
      },
    },
  };
}

/** Compresses once what would else be compressed for each visitor. */
function compressedFiles(): Plugin {
  return {
    name: "compressed-files",
    apply: (_, env) => env.command === "build" && !env.isSsrBuild,
    closeBundle() {
      const folder = "build/web";
      for (const name of readdirSync(folder, { recursive: true, encoding: "utf8" })) {
        if (!/\.(js|css|html|svg|json|webmanifest)$/.test(name)) continue;
        const file = join(folder, name);
        const content = readFileSync(file);
        writeFileSync(`${file}.br`, brotliCompressSync(content));
        writeFileSync(`${file}.gz`, gzipSync(content, { level: 9 }));
      }
    },
  };
}

/** Packages inside the server's own file: reading hundreds of small ones would double the time it takes to start. */
function serverInOneFile(): Plugin {
  return {
    name: "server-in-one-file",
    config: ({ build: { ssr } = {} }) =>
      ssr === "src/server/main.ts"
        ? { build: { copyPublicDir: false }, ssr: { noExternal: true, external: ["@photostructure/sqlite"] } }
        : {},
  };
}

/** The server's code inside the development server: one process, one port, reloaded on change. */
function serverInside(): Plugin {
  return {
    name: "server-inside",
    apply: "serve",
    async configureServer(vite) {
      const load = async () => {
        const { createApp } = await vite.ssrLoadModule("/src/server/app.ts");
        const app = await createApp();
        await app.ready();
        return app;
      };
      let app = await load();
      vite.middlewares.use((request, response, next) =>
        request.url?.startsWith("/api/") ? app.routing(request, response) : next(),
      );
      vite.httpServer?.on("upgrade", (request, socket, head) => {
        if (request.url?.startsWith("/api/")) app.server.emit("upgrade", request, socket, head);
      });
      const reload = async () => {
        const old = app;
        await old.close();
        app = await load();
        vite.config.logger.info("server code reloaded");
      };
      vite.watcher.on("change", (file) => {
        if (/src\/(server|cloud|rules)\//.test(file)) {
          reload().catch((error: unknown) => vite.config.logger.error(String(error)));
        }
      });
    },
  };
}

export default defineConfig({
  plugins: process.env.VITEST
    ? [react()]
    : [
        react(),
        fewFiles(),
        noticePage(),
        namedBuild(),
        offlineWorker(),
        compressedFiles(),
        serverInOneFile(),
        serverInside(),
      ],
  build: {
    outDir: "build/web",
    emptyOutDir: true,
    target: "es2022",
  },
  worker: { format: "es" },
  // The same address as the built server has, since mails link to it.
  server: { port: Number(process.env.PORT || 8080), strictPort: true, host: process.env.HOST || "localhost" },
});
