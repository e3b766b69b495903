/*
 * Runs ten yes-or-no tests over a table of hosts, then checks how brackets are stripped and which
 * texts are refused as addresses. Each row names the tests that must hold, and all ten run on its
 * host, so a wrong yes fails as surely as a wrong no. The last cases follow texts that fail to
 * parse, which end up judged as names.
 */
import {
  ipVersion,
  isCloudMetadataAddress,
  isCloudMetadataHost,
  isInternalHostname,
  isLinkLocalAddress,
  isLocalhostOrLoopbackIp,
  isLoopbackAddress,
  isLoopbackHost,
  isNonPublicAddress,
  isPrivateNetworkAddress,
  isPrivateNetworkHost,
  normalizeHost,
} from "./networkAddress";

/**
 * The keys are also the names a row may use, and each function added here runs on every host. Rows
 * where it holds must then name it.
 */
const tests = {
  isCloudMetadataAddress,
  isCloudMetadataHost,
  isInternalHostname,
  isLinkLocalAddress,
  isLocalhostOrLoopbackIp,
  isLoopbackAddress,
  isLoopbackHost,
  isNonPublicAddress,
  isPrivateNetworkAddress,
  isPrivateNetworkHost,
};

/** Which tests hold for a host. Those that are not named must not hold. */
test.each<[string, string, (keyof typeof tests)[]]>([
  [
    "localhost",
    "localhost",
    [
      "isLocalhostOrLoopbackIp",
      "isLoopbackHost",
      "isPrivateNetworkHost",
      "isInternalHostname",
      "isNonPublicAddress",
    ],
  ],
  [
    "a dot at the end makes localhost a plain name",
    "localhost.",
    ["isInternalHostname", "isNonPublicAddress"],
  ],
  [
    "a name on this machine",
    "dev.localhost",
    ["isLoopbackHost", "isPrivateNetworkHost", "isInternalHostname", "isNonPublicAddress"],
  ],
  [
    "a name on the local network",
    "printer.LOCAL",
    ["isPrivateNetworkHost", "isInternalHostname", "isNonPublicAddress"],
  ],
  ["a name that only looks local", "printer.lan", ["isNonPublicAddress"]],
  [
    "a private address",
    "192.168.1.1",
    ["isPrivateNetworkAddress", "isPrivateNetworkHost", "isNonPublicAddress"],
  ],
  ["a public address", "8.8.8.8", []],
  ["an address for documents", "2001:db8::1", []],
  ["link-local is not private", "169.254.10.1", ["isLinkLocalAddress", "isNonPublicAddress"]],
  ["link-local with a zone", "FE80::1%eth0", ["isLinkLocalAddress", "isNonPublicAddress"]],
  ["an empty zone makes no address", "fe80::1%", ["isNonPublicAddress"]],
  ["site-local", "fec0::1", ["isNonPublicAddress"]],
  [
    "metadata inside a private range",
    "100.100.100.200",
    ["isCloudMetadataAddress", "isCloudMetadataHost", "isNonPublicAddress"],
  ],
  [
    "metadata with a dot at the end",
    "169.254.169.254.",
    ["isCloudMetadataHost", "isNonPublicAddress"],
  ],
  ["metadata by its public name", "Metadata.goog.", ["isCloudMetadataHost", "isNonPublicAddress"]],
  [
    "metadata behind an IPv6 address",
    "::ffff:169.254.169.254",
    ["isLinkLocalAddress", "isCloudMetadataAddress", "isCloudMetadataHost", "isNonPublicAddress"],
  ],
  ["unspecified", "::", ["isNonPublicAddress"]],
  ["mapped loopback", "::ffff:127.0.0.1", ["isLoopbackAddress", "isNonPublicAddress"]],
  ["a private address behind 6to4", "2002:c0a8:101::1", ["isNonPublicAddress"]],
  ["a dotted end after six groups", "1:2:3:4:5:6:1.2.3.4", []],
])("%s: %s", (_, host, expected) => {
  const held = Object.entries(tests).filter(([, holds]) => holds(host));
  // Only the expected names are sorted, because the held ones come in the order of the keys in
  // `tests`. Those keys must therefore stay alphabetical, or rows fail though every verdict is
  // right.
  expect(held.map(([name]) => name)).toEqual(expected.sort());
});

test("brackets are optional, each for itself", () => {
  // The opening and the closing bracket are removed in separate steps, so half a pair still leaves
  // ::1.
  expect(["[::1]", "[::1", "::1]"].every(isLocalhostOrLoopbackIp)).toBe(true);
  expect(normalizeHost("[Example.COM.")).toBe("example.com");
});

test.each([
  "127.000.0.1",
  "01.2.3.4",
  "256.1.1.1",
  "1.2.3",
  "2130706433",
  "1::2::3",
  ":1:2:3:4:5:6:7",
  "1:2:3:4:5:6:7:8:9",
  "1:2:3:4:5:6:7:8::",
  "1.2.3.4::",
])("%s is no address, so nothing vouches for it", (host) => {
  // Zero means that neither parser took the text. It is then judged as a name, which counts as
  // non-public but not as private.
  expect(ipVersion(host)).toBe(0);
  expect(isNonPublicAddress(host)).toBe(true);
  expect(isPrivateNetworkHost(host)).toBe(false);
});
