import { once } from "node:events";
import { createServer, request } from "node:http";
import type { AddressInfo } from "node:net";
import { SECOND } from "../../src/rules/time.ts";

/** Another address of this server, over a line that loses the style sheet once and is slow to bring the page again. */
export async function poorLine(port: number) {
  const asked = new Set<string>();
  const line = createServer((phone, answer) => {
    const { url: path = "", method, headers } = phone;
    const isFirst = !asked.has(path);
    asked.add(path);
    if (isFirst && path.endsWith(".css")) return;
    const carry = () => {
      const server = request({ port, path, method, headers }, (said) => {
        answer.writeHead(said.statusCode!, said.headers);
        said.pipe(answer);
      });
      phone.pipe(server);
    };
    setTimeout(carry, !isFirst && path === "/" ? 2 * SECOND : 0);
  }).listen(0, "localhost");
  await once(line, "listening");
  return {
    address: `http://localhost:${(line.address() as AddressInfo).port}`,
    close() {
      line.close();
      line.closeAllConnections();
    },
  };
}
