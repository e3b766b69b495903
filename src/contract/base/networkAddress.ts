/**
 * Judges host names and IP addresses by their text alone: no name is looked up.
 * The tests differ on purpose in trailing dots, mapped addresses and metadata hosts; don't merge them.
 */

/** Eight groups of 16 bits. */
type Ipv6 = readonly number[];

/**
 * `network` is an unsigned number, while `mask` is a signed 32-bit one. Compare addresses with a
 * range through `isInside`, which evens out the difference.
 */
interface Ipv4Range {
  network: number;
  mask: number;
}

/** Where cloud machines read their own credentials. */
const CLOUD_METADATA_IPV4 = ["169.254.169.254", "169.254.170.2", "100.100.100.200"].map(
  ipv4Constant,
);
const CLOUD_METADATA_IPV6: Ipv6 = [0xfd00, 0x0ec2, 0, 0, 0, 0, 0, 0x0254];
/**
 * Compared with the result of `normalizeHost`, so entries must be in lower case and without a dot
 * at the end.
 */
const CLOUD_METADATA_HOSTNAMES = ["metadata.google.internal", "metadata.goog", "metadata"];

/**
 * Ranges are built while the module loads. That works this far up because function declarations
 * are hoisted, as long as the functions called read no constant declared further down.
 */
const LOOPBACK_IPV4 = ipv4Range("127.0.0.0/8");
const LINK_LOCAL_IPV4 = ipv4Range("169.254.0.0/16");

const PRIVATE_NETWORK_IPV4_RANGES = [
  "10.0.0.0/8",
  "100.64.0.0/10",
  "127.0.0.0/8",
  "172.16.0.0/12",
  "192.168.0.0/16",
].map(ipv4Range);

const NON_PUBLIC_IPV4_RANGES = [
  "0.0.0.0/8",
  "10.0.0.0/8",
  "100.64.0.0/10",
  "127.0.0.0/8",
  "169.254.0.0/16",
  "172.16.0.0/12",
  "192.0.0.0/24",
  "192.88.99.0/24",
  "192.168.0.0/16",
  "198.18.0.0/15",
  "224.0.0.0/4",
  "240.0.0.0/4",
].map(ipv4Range);

/**
 * Drops one dot at most, after the brackets: "[Example.COM." becomes "example.com". `judge` keeps
 * the dot, so callers that must see through it call this first.
 */
export function normalizeHost(host: string): string {
  return bareHost(host).replace(/\.$/, "");
}

export function ipVersion(host: string): 0 | 4 | 6 {
  return judge<0 | 4 | 6>(host, { ipv4: () => 4, ipv6: () => 6, name: () => 0 });
}

export function isLoopbackAddress(address: string): boolean {
  return judge(address, {
    ipv4: (ip) => isInside(ip, LOOPBACK_IPV4),
    ipv6: (ip) => isIpv6Loopback(ip) || (isMapped(ip) && isInside(lastIpv4(ip), LOOPBACK_IPV4)),
    name: () => false,
  });
}

export function isLinkLocalAddress(address: string): boolean {
  return judge(address, {
    ipv4: (ip) => isInside(ip, LINK_LOCAL_IPV4),
    ipv6: (ip) => {
      const embedded = embeddedIpv4(ip);
      // The mask keeps the top ten bits, so fe80 to febf pass and fec0 does not. An address that
      // embeds an IPv4 one is judged by that alone.
      return embedded === undefined
        ? (group(ip, 0) & 0xffc0) === 0xfe80
        : isInside(embedded, LINK_LOCAL_IPV4);
    },
    name: () => false,
  });
}

export function isCloudMetadataAddress(address: string): boolean {
  return judge(address, {
    ipv4: (ip) => CLOUD_METADATA_IPV4.includes(ip),
    ipv6: (ip) => {
      const embedded = embeddedIpv4(ip);
      return embedded === undefined
        ? CLOUD_METADATA_IPV6.every((value, at) => value === ip[at])
        : CLOUD_METADATA_IPV4.includes(embedded);
    },
    name: () => false,
  });
}

/** Also true for what is no address at all: nothing vouches for it. */
export function isNonPublicAddress(address: string): boolean {
  return judge(address, {
    ipv4: isNonPublicIpv4,
    ipv6: (ip) => {
      const embedded = embeddedIpv4(ip);
      return isReservedIpv6(ip) || (embedded !== undefined && isNonPublicIpv4(embedded));
    },
    name: () => true,
  });
}

export function isPrivateNetworkAddress(address: string): boolean {
  if (isCloudMetadataAddress(address)) return false;
  return judge(address, {
    ipv4: (ip) => PRIVATE_NETWORK_IPV4_RANGES.some((range) => isInside(ip, range)),
    ipv6: (ip) => isIpv6Loopback(ip) || isUniqueLocal(ip),
    name: () => false,
  });
}

export function isLocalhostOrLoopbackIp(host: string): boolean {
  return judge(host, {
    ipv4: (ip) => isInside(ip, LOOPBACK_IPV4),
    ipv6: isIpv6Loopback,
    name: (name) => name === "localhost",
  });
}

export function isLoopbackHost(host: string): boolean {
  return isLocalhostOrLoopbackIp(host) || bareHost(host).endsWith(".localhost");
}

/** Hosts that may be reached without encryption, because the way to them is the user's own. */
export function isPrivateNetworkHost(host: string): boolean {
  return isLoopbackHost(host) || bareHost(host).endsWith(".local") || isPrivateNetworkAddress(host);
}

export function isInternalHostname(host: string): boolean {
  return /^localhost$|\.(localhost|local|internal)$/.test(normalizeHost(host));
}

export function isCloudMetadataHost(host: string): boolean {
  // Without this step "169.254.169.254." would be judged as a name, and the address test would say
  // no.
  const name = normalizeHost(host);
  return CLOUD_METADATA_HOSTNAMES.includes(name) || isCloudMetadataAddress(name);
}

function judge<Verdict>(
  host: string,
  by: {
    ipv4: (address: number) => Verdict;
    ipv6: (address: Ipv6) => Verdict;
    name: (host: string) => Verdict;
  },
): Verdict {
  const bare = bareHost(host);
  const ipv4 = parseIpv4(bare);
  if (ipv4 !== undefined) return by.ipv4(ipv4);
  const ipv6 = parseIpv6(bare);
  return ipv6 ? by.ipv6(ipv6) : by.name(bare);
}

function bareHost(host: string): string {
  return host.toLowerCase().replace(/^\[/, "").replace(/\]$/, "");
}

/** Only the strict dotted form. Some platforms also read octal, hexadecimal and shortened ones. */
function parseIpv4(text: string): number | undefined {
  const parts = text.split(".");
  const isStrict = parts.length === 4 && parts.every((part) => /^(0|[1-9]\d{0,2})$/.test(part));
  if (!isStrict || parts.some((part) => Number(part) > 255)) return undefined;
  return parts.reduce((value, part) => value * 256 + Number(part), 0);
}

function parseIpv6(text: string): Ipv6 | undefined {
  const [address = "", ...zone] = text.split("%");
  // A "%" with nothing after it yields one empty zone, which fails the pattern. A valid zone is
  // dropped, so it never sways a verdict.
  const hasBadZone = zone.length > 0 && !/^[a-z0-9._~-]+$/.test(zone.join("%"));
  const halves = address.split("::");
  if (!address.includes(":") || hasBadZone || halves.length > 2) return undefined;

  const [head = [], tail = []] = withIpv4Tail(halves.map((half) => (half ? half.split(":") : [])));
  if (![...head, ...tail].every((part) => /^[0-9a-f]{1,4}$/.test(part))) return undefined;

  // "::" stands for at least one group of zeros.
  const missing = 8 - head.length - tail.length;
  // Also keeps a negative count from reaching `Array`, which would throw. "1:2:3:4:5:6:7:8::" has
  // eight groups already, so nothing is missing and it is refused.
  if (halves.length === 2 ? missing < 1 : missing !== 0) return undefined;
  const zeros = Array<string>(missing).fill("0");
  return [...head, ...zeros, ...tail].map((part) => Number.parseInt(part, 16));
}

/** An address may end in dotted form; that end then counts as two groups. */
function withIpv4Tail(halves: string[][]): string[][] {
  const last = halves.at(-1) ?? [];
  const ipv4 = parseIpv4(last.at(-1) ?? "");
  if (ipv4 === undefined) return halves;
  const groups = [Math.floor(ipv4 / 0x10000), ipv4 % 0x10000].map((value) => value.toString(16));
  return [...halves.slice(0, -1), [...last.slice(0, -1), ...groups]];
}

/** The IPv4 address that an IPv6 address leads to, if it does. */
function embeddedIpv4(ip: Ipv6): number | undefined {
  const isCompatible = isZero(ip, 0, 6);
  const isTranslated = group(ip, 0) === 0x64 && group(ip, 1) === 0xff9b && isZero(ip, 2, 6);
  if (isMapped(ip) || isCompatible || isTranslated) return lastIpv4(ip);
  return group(ip, 0) === 0x2002 ? group(ip, 1) * 0x10000 + group(ip, 2) : undefined;
}

function isMapped(ip: Ipv6): boolean {
  return isZero(ip, 0, 5) && group(ip, 5) === 0xffff;
}

function lastIpv4(ip: Ipv6): number {
  return group(ip, 6) * 0x10000 + group(ip, 7);
}

function isIpv6Loopback(ip: Ipv6): boolean {
  return isZero(ip, 0, 7) && group(ip, 7) === 1;
}

function isUniqueLocal(ip: Ipv6): boolean {
  // Keeps the top seven bits, so fc00 to fdff match.
  return (group(ip, 0) & 0xfe00) === 0xfc00;
}

function isReservedIpv6(ip: Ipv6): boolean {
  const first = group(ip, 0);
  const second = group(ip, 1);
  return (
    (isZero(ip, 0, 7) && group(ip, 7) <= 1) ||
    first >> 8 === 0xff || // multicast
    (first & 0xff80) === 0xfe80 || // link-local, and the site-local of old
    isUniqueLocal(ip) ||
    (first === 0x64 && second === 0xff9b && group(ip, 2) === 1) || // translation for local use
    (first === 0x100 && isZero(ip, 1, 4)) || // discarded
    (first === 0x2001 && second < 0x200) // protocol assignments
  );
}

function isNonPublicIpv4(ip: number): boolean {
  return NON_PUBLIC_IPV4_RANGES.some((range) => isInside(ip, range));
}

function group(ip: Ipv6, at: number): number {
  return ip[at] ?? 0;
}

/**
 * `to` is exclusive: 0 and 5 test the first five groups.
 */
function isZero(ip: Ipv6, from: number, to: number): boolean {
  return ip.slice(from, to).every((value) => value === 0);
}

function isInside(ip: number, { network, mask }: Ipv4Range): boolean {
  return (ip & mask) >>> 0 === network;
}

function ipv4Range(text: string): Ipv4Range {
  const [network = "", bits] = text.split("/");
  // For /16 the mask is -65536, the bits of 255.255.0.0. The network must have no bits set beyond
  // its prefix, or no address would match. A prefix of 0 would not work, as a shift by 32 shifts
  // nothing.
  return { network: ipv4Constant(network), mask: -1 << (32 - Number(bits)) };
}

function ipv4Constant(text: string): number {
  const value = parseIpv4(text);
  if (value === undefined) throw new Error(`Invalid IPv4 constant ${text}`);
  return value;
}
