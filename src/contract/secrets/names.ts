/** Names of secrets, and the environment variables as which commands of a bot see them. */
import { AGENT_SECRET_NAME_PATTERN } from "../bots/botValues";

export const BOT_SECRET_NAME_PATTERN = /^[a-z][a-z0-9_-]{0,63}$/;

/** Variables that would change what the shell, its tools and language run times do. */
// biome-ignore format: a list of names
const RESERVED_COMMAND_VARIABLES = new Set([
  "PATH", "HOME", "USER", "LOGNAME", "SHELL", "PWD", "OLDPWD", "TERM", "IFS", "ENV", "BASH_ENV",
  "BASHOPTS", "SHELLOPTS", "CDPATH", "GLOBIGNORE", "PROMPT_COMMAND", "PS4", "TMPDIR", "DISPLAY",
  "XAUTHORITY", "SSH_AUTH_SOCK", "NODE_OPTIONS", "NODE_PATH", "PYTHONPATH", "PYTHONHOME",
  "PYTHONSTARTUP", "PERL5LIB", "PERL5OPT", "RUBYOPT", "JAVA_TOOL_OPTIONS", "JDK_JAVA_OPTIONS",
  "HTTP_PROXY", "HTTPS_PROXY", "ALL_PROXY", "NO_PROXY", "SSL_CERT_FILE", "SSL_CERT_DIR",
  "SSLKEYLOGFILE", "REQUESTS_CA_BUNDLE", "CURL_CA_BUNDLE", "NODE_EXTRA_CA_CERTS",
  "NODE_TLS_REJECT_UNAUTHORIZED", "GIT_SSL_CAINFO", "GIT_SSL_NO_VERIFY", "OPENSSL_CONF",
  "OPENSSL_ENGINES", "OPENSSL_MODULES", "GIT_SSH", "GIT_SSH_COMMAND", "GIT_ASKPASS",
  "GIT_PROXY_COMMAND", "GIT_EXTERNAL_DIFF", "GIT_PAGER", "GIT_EDITOR", "GIT_EXEC_PATH",
  "GIT_TEMPLATE_DIR", "GCONV_PATH", "SSH_ASKPASS", "SSH_ASKPASS_REQUIRE",
]);

const RESERVED_COMMAND_VARIABLE_PREFIXES = ["LD_", "DYLD_", "TUVI_", "GIT_CONFIG_", "NPM_CONFIG_"];

export function commandVariableName(name: string): string {
  return name.toUpperCase().replaceAll("-", "_");
}

/** Judges a variable, not the name of a secret. */
export function commandVariableProblem(variable: string): "invalid" | "reserved" | undefined {
  if (!AGENT_SECRET_NAME_PATTERN.test(variable)) return "invalid";
  const isReserved =
    RESERVED_COMMAND_VARIABLES.has(variable) ||
    RESERVED_COMMAND_VARIABLE_PREFIXES.some((prefix) => variable.startsWith(prefix));
  return isReserved ? "reserved" : undefined;
}

/** Why the secret of this name can't be handed to commands. */
export function commandVariableNameIssue(name: string): string | undefined {
  const variable = commandVariableName(name);
  switch (commandVariableProblem(variable)) {
    case "reserved":
      return `$${variable} is reserved and cannot be used as a command variable; choose another name`;
    case "invalid":
      return `$${variable} is not a valid environment variable name`;
    case undefined:
      return undefined;
  }
}
