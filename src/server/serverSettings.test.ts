import { generateKeyPairSync } from "node:crypto";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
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

const faultsOf = (environment: Readonly<Record<string, string>>) => {
  try {
    readSettings(environment);
    return "";
  } catch (error) {
    return String(error);
  }
};

test("every wrong setting is named", () => {
  const wrong = {
    PORT: "70000",
    PUBLIC_URL: "vexilo.example.org",
    ADMIN_EMAIL: "ann",
    MAIL_FROM: "Language Club",
    DATA: "package.json",
    CERTIFICATE: "/no/file",
    LANGUAGE_MODEL: "http://bear:secret@127.0.0.1/v1",
    LANGUAGE_MODEL_KEY: "schlüssel",
    GOOGLE_CLIENT_ID: "id without a secret",
    MICROSOFT_ISSUER: "login.example.org",
  };
  const message = faultsOf(wrong);
  for (const name of Object.keys(wrong)) expect(message).toContain(`${name} `);
  expect(message).not.toMatch(/secret@|schlüssel/);
});

const ISSUED = `-----BEGIN CERTIFICATE-----
MIIBkjCCATegAwIBAgIUeAfZ6NJClrW77Tsqndv9j3IMQOswCgYIKoZIzj0EAwIw
HTEbMBkGA1UEAwwSdmV4aWxvLmV4YW1wbGUub3JnMCAXDTI3MDEwMTA3NTAxOVoY
DzIxMjYxMjA4MDc1MDE5WjAdMRswGQYDVQQDDBJ2ZXhpbG8uZXhhbXBsZS5vcmcw
WTATBgcqhkjOPQIBBggqhkjOPQMBBwNCAAReNLGLOWRhY3wucf1HhmWGKivzM+A4
oAFrN6cIfBldCf9hjmHklq4q+KUMmJg2j9+vU1+lRZ4HD6ISecvUXkqVo1MwUTAd
BgNVHQ4EFgQUNTHBjGdRAT4MW9sWIls6Z3JBEIMwHwYDVR0jBBgwFoAUNTHBjGdR
AT4MW9sWIls6Z3JBEIMwDwYDVR0TAQH/BAUwAwEB/zAKBggqhkjOPQQDAgNJADBG
AiEAiBNWnuVOqtxBwlmL5WaJBXty3t32f5ytqR2Y2Dxt5hYCIQDuDEBVpq4WgcdV
ZdtXE4Xe57Vyvugk39Z+MM/4RvKEDw==
-----END CERTIFICATE-----`;

test("a mistake with the certificate is one sentence, which says what to do", () => {
  const folder = mkdtempSync(join(tmpdir(), "certificate-"));
  const file = (name: string, text: string) => {
    writeFileSync(join(folder, name), text);
    return join(folder, name);
  };
  const { privateKey } = generateKeyPairSync("ec", { namedCurve: "prime256v1" });
  const certificate = file("cert.pem", ISSUED);
  const key = file("key.pem", privateKey.export({ type: "pkcs8", format: "pem" }) as string);
  const faults = (CERTIFICATE: string, CERTIFICATE_KEY: string) =>
    faultsOf({ CERTIFICATE, CERTIFICATE_KEY }).replace("SettingsError: ", "");
  expect(faults(certificate, key)).toMatch(/^CERTIFICATE_KEY must be the key of CERTIFICATE.*$/);
  expect(faults(key, certificate)).toBe("CERTIFICATE and CERTIFICATE_KEY must change places.");
  expect(faults(file("empty.pem", ""), key)).toMatch(/^CERTIFICATE must be a certificate.*$/);
  expect(
    faultsOf({ CERTIFICATE: certificate, CERTIFICATE_KEY: key, PUBLIC_URL: "http://localhost" }),
  ).toContain("PUBLIC_URL must begin with https:");
  rmSync(folder, { recursive: true });
});
