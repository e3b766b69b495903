/** Which tool servers of another agent an import may take over, and what it keeps of them. */
import {
  type ConfigTree,
  isText,
  isTree,
  listOf,
  mapMembers,
  textMembers,
  treeOf,
} from "./configTree";
import { looksLikeCredential } from "./credentials";

/**
 * Hyphens are allowed because header names are tested too, such as "X-Api-Key".
 */
const VARIABLE = /^[A-Za-z_][A-Za-z0-9_-]*$/;
/**
 * A bare program name without folders or spaces: "npx" fits, "/usr/bin/npx" doesn't.
 */
const PROGRAM = /^[A-Za-z0-9][\w.-]*$/;
const PACKAGE = /^(?:@[A-Za-z0-9][\w.-]*\/)?[A-Za-z0-9][\w.-]*(?:@[\w.^~*-]+)?$/;
/**
 * Switches such as "-y" fit here as well. An equals sign, a colon or a space never does, so
 * "--key=abc" and web addresses are turned down.
 */
const PATH = /^(?:~|\.{1,2})?\/?(?:[\w.-]+\/)*[\w.-]+\/?$/;
/**
 * The word may stand anywhere in an option, so "--api-key" is refused, and so is "--design" for
 * its "sig". Arguments without a leading dash aren't concerned.
 */
const SECRET_OPTION = /^-.*(?:key|token|secret|pass|auth|header|credential|bearer|cookie|sig)/i;

/** A server stays behind when its address, command or arguments could hold a secret. */
export function mcpServerImportable(server: ConfigTree): boolean {
  // These names reach the projected settings as they are, so one unfit name keeps the whole server
  // out.
  if (!hasOnlyNames(server.headers) || !hasOnlyNames(server.env)) return false;
  const address = addressOf(server);
  return address ? isPlainAddress(address) : isPlainCommand(server.command, server.args);
}

/** Names and switches stay. Of values and settings only the fact that there were any remains. */
export function projectMcpServer(value: unknown): ConfigTree {
  const server = treeOf(value);
  // The server's name still appears in the output with this mark, so a reader can tell that it was
  // left behind.
  if (!mcpServerImportable(server)) return { skipped: true };
  // Beside an address nobody has looked at the command.
  const isRemote = addressOf(server) !== undefined;
  // Arguments can be copied unchanged because each has passed the check above. Header and variable
  // names stay with empty values.
  return {
    ...textMembers(server, ["url", "transport", "type", ...(isRemote ? [] : ["command"])]),
    ...(Array.isArray(server.args) && !isRemote && { args: server.args }),
    ...(typeof server.enabled === "boolean" && { enabled: server.enabled }),
    ...mapMembers({ toolFilter: server.toolFilter, tools: server.tools }, toolFilter),
    ...((isPresent(server.oauth) || isPresent(server.auth)) && { auth: true }),
    ...([server.tls, server.cert, server.clientCert].some(isPresent) && { tls: true }),
    ...(isPresent(server.$include) && { $include: true }),
    ...(isPresent(server.cwd) && server.cwd !== "" && { cwd: true }),
    headers: mapMembers(treeOf(server.headers), () => ""),
    env: mapMembers(treeOf(server.env), () => ""),
  };
}

const addressOf = ({ url }: ConfigTree) => (isText(url) && url !== "" ? url : undefined);

/**
 * Null and false count as present: "oauth: false" still yields "auth: true".
 */
const isPresent = (value: unknown) => value !== undefined;

const hasOnlyNames = (value: unknown) =>
  value === undefined || (isTree(value) && Object.keys(value).every((name) => VARIABLE.test(name)));

/**
 * Giving nothing makes mapMembers leave the member out. In a filter that is there, a missing list
 * becomes an empty one.
 */
function toolFilter(value: unknown) {
  if (!isTree(value)) return undefined;
  return {
    include: listOf(value.include).filter(isText),
    exclude: listOf(value.exclude).filter(isText),
  };
}

function isPlainAddress(text: string): boolean {
  if (/[?#@]/.test(text) || looksLikeCredential(text) || !URL.canParse(text)) return false;
  const { protocol, username } = new URL(text);
  return (protocol === "https:" || protocol === "http:") && !username;
}

function isPlainCommand(command: unknown, args: unknown): boolean {
  if (!isText(command) || !PROGRAM.test(command) || looksLikeCredential(command)) return false;
  return args === undefined || (Array.isArray(args) && args.every(isPlainArgument));
}

/**
 * An argument has to pass all these tests, and a single failure refuses the server, since dropping
 * one argument would change what the command does.
 */
function isPlainArgument(argument: unknown): boolean {
  return (
    isText(argument) &&
    (PACKAGE.test(argument) || PATH.test(argument)) &&
    !SECRET_OPTION.test(argument) &&
    !looksLikeCredential(argument)
  );
}
