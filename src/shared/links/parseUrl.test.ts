import { URL as DeviceUrl } from "whatwg-url-minimum";
import { parseUrl } from "./parseUrl";

const browserUrl = globalThis.URL;
afterEach(() => {
  globalThis.URL = browserUrl;
});

const hosts = [
  ["an ordinary host", "https://Example.com:8080/x", "example.com:8080"],
  ["an IPv6 address", "http://[::1]/", "[::1]"],
  ["a foreign host", "https://BÜCHER.example/x", "xn--bcher-kva.example"],
  ["a host that looks like another", "https://аpple.com", "xn--pple-43d.com"],
  ["a host in percent escapes", "https://b%C3%BCcher.example", "xn--bcher-kva.example"],
  ["wide letters", "https://ｅxample.com", "example.com"],
  ["invisible characters", "https://exa\u00ADm\u200Bple.com", "example.com"],
  ["a letter that stands for a slash", "https://evil.example℀b.com", undefined],
  ["a wide slash", "https://evil.example／b.com", undefined],
  ["no address", "example.com", undefined],
] as const;

describe.each([
  ["in a browser", browserUrl],
  ["on the phone", DeviceUrl],
])("%s", (_, parser) => {
  test.each(hosts)("%s", (_, address, host) => {
    globalThis.URL = parser as typeof URL;
    expect(parseUrl(address)?.host).toBe(host);
  });
});
