/** Turns any failure into one sentence for a person. Technical details never reach the screen. */
import { isVoiceAccountErrorCode } from "@/contract/service/voiceErrors";
import { t } from "@/i18n/translate";
import { isForeignAnswer, isServerUnreachable } from "@/shared/failures/failureKinds";
import { userErrorMessage } from "@/shared/failures/userMessage";
import { MODEL_IMAGE_INPUT_ERROR, MODEL_IMAGE_INPUT_UNKNOWN } from "@/shared/runs/runErrorTexts";
import { isComputerBusyError } from "./computerBusy";

type FailureRecord = { code?: unknown; message?: unknown; data?: { code?: unknown } | null };

const recordOf = (failure: unknown): FailureRecord =>
  typeof failure === "object" && failure !== null ? failure : {};

export function errorText(
  failure: unknown,
  fallback = t("Something went wrong. Try again."),
): string {
  const { code, message, data } = recordOf(failure);
  const said = typeof failure === "string" ? failure : message;
  const text = typeof said === "string" ? said.trim() : "";
  if (text === MODEL_IMAGE_INPUT_ERROR || text === MODEL_IMAGE_INPUT_UNKNOWN) return t(text);
  if (code === "CONNECTOR_AUTH_UNAVAILABLE") {
    return t("This app needs its own sign-in setup to connect.");
  }
  if (code === "MCP_OAUTH_CLIENT_REQUIRED") return t("Needs an OAuth client ID");
  if (isComputerBusyError(failure)) return t("The computer is busy. Try again in a moment.");
  if (data?.code === "ai_data_sharing_denied") return t("Allow AI data sharing to continue.");
  if (BARE_STATUS.test(text)) return /^unauth/i.test(text) ? t("Your session expired") : fallback;
  return (
    voiceAccountErrorText(failure) ??
    inPlainWords(userErrorMessage(failure, { offline: t("Could not reach the server"), fallback }))
  );
}

const FRONTMATTER_LINE = "Invalid frontmatter line: ";

/** Sentences of the server in the app's own words, which don't take a programmer. */
function inPlainWords(sentence: string): string {
  if (sentence.startsWith(FRONTMATTER_LINE)) {
    const line = sentence.slice(FRONTMATTER_LINE.length);
    return t("Invalid frontmatter line: {line}", { line });
  }
  switch (sentence) {
    case "Tuvi not found":
      return t("Bot not found");
    case "Expected an HTTPS origin without a path, credentials, query, or fragment":
    case "Expected an HTTPS origin, or an HTTP origin on a private LAN host, without a path, credentials, query, or fragment":
    case "Website logins require an HTTPS origin":
      return t("Enter an address such as https://example.com");
    case "Base URL must be an absolute HTTP(S) URL":
    case "Base URL must use http or https":
      return t("Enter the whole address, beginning with http:// or https://");
    case "Base URL must not contain credentials":
    case "MCP remote endpoint must be an HTTP(S) URL without credentials or a fragment":
      return t("Leave the user name and password out of the address.");
    default:
      // What the server says is English. The tables know its sentences, and leave others as they are.
      return t(sentence);
  }
}

/** The name of a status alone tells a person nothing. */
const BARE_STATUS = new RegExp(
  `^(?:${[
    "Bad Request|Unauthorized|Payment Required|Forbidden|Not Found|Method Not (?:Allowed|Supported)",
    "Not Acceptable|Client Closed Request|Request Time-?out|Conflict|Gone|Precondition (?:Failed|Required)",
    "(?:Payload|Content|Request Entity) Too Large|Unsupported Media Type",
    "Unprocessable (?:Content|Entity)|Locked|Too Early|Upgrade Required|Too Many Requests",
    "Internal Server Error|Not Implemented|Bad Gateway|Service Unavailable|Gateway Time-?out",
  ].join("|")})\\.?$`,
  "i",
);

export function voiceAccountErrorText(failure: unknown): string | undefined {
  const { code } = recordOf(failure);
  if (!isVoiceAccountErrorCode(code)) return undefined;
  return code === "VOICE_OUT_OF_CREDIT"
    ? t("Your voice provider is out of credit.")
    : t("Your voice provider key was rejected.");
}

/** The server has let the user in, but the device could not keep the session. */
export const sessionSaveErrorText = (failure: unknown) =>
  errorText(failure, t("Could not save your sign-in on this device. Try again."));

export type LoadFailureKind = "offline" | "session" | "server" | "other";

export function loadFailureKind(failure: unknown): LoadFailureKind {
  if (isServerUnreachable(failure) || isForeignAnswer(failure)) return "offline";
  const status = failure instanceof Error && "status" in failure ? failure.status : undefined;
  if (status === 401) return "session";
  return typeof status === "number" && status >= 500 ? "server" : "other";
}

const SERVER_FAULT =
  /^(?:internal server error|server error|(?:http\s+)?5\d\d\b)|time[ -]?out|timed out/i;

/** What more there is to say when a bot's computer did not start. */
export function computerBootErrorDetail(failure: unknown): string | undefined {
  const kind = loadFailureKind(failure);
  if (kind === "offline" || kind === "server") return undefined;
  const text = errorText(failure, "");
  return text && !SERVER_FAULT.test(text) ? text : undefined;
}
