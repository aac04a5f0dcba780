import { createApp } from "./app.ts";

const app = await createApp();
const port = Number(process.env.PORT ?? 8080);
await app.listen({ port, host: process.env.HOST ?? "127.0.0.1" });
console.log(`Vexilo is ready: http://localhost:${port}`);
