/** Where a secret is used, in one line, and how the keyboard should treat it. */
import type { TextInputProps } from "react-native";
import { commandVariableName } from "@/contract/secrets/names";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { t } from "@/i18n/translate";
import { parseUrl } from "@/shared/links/parseUrl";

type AskBlock = Extract<MessageBlock, { kind: "ask" }>;
type Destination = NonNullable<AskBlock["credential"]>;
type Traits = Pick<TextInputProps, "textContentType" | "autoComplete">;

export function secretDestinationLabel({ name, origin = "", auth }: Destination): string {
  if (auth.type === "command") return `${t("Command variable")} $${commandVariableName(name)}`;
  return (auth.type === "login" && parseUrl(origin)?.host) || origin;
}

const PASSWORD: Traits = { textContentType: "password", autoComplete: "current-password" };
const NOTHING: Traits = { textContentType: "none", autoComplete: "off" };
const ONE_TIME_CODE: Traits = { textContentType: "oneTimeCode", autoComplete: "one-time-code" };

export function secretFieldTraits(
  purpose: AskBlock["purpose"],
  destination: Destination | undefined,
): Traits {
  const type = destination?.auth.type;
  if (type === "login" || (purpose === "password" && type !== "command")) return PASSWORD;
  return destination || purpose === "api_key" ? NOTHING : ONE_TIME_CODE;
}

export const loginFieldTraits = (hidden: boolean) => (hidden ? PASSWORD : NOTHING);
