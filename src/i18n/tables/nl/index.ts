import account from "./account";
import artifacts from "./artifacts";
import bots from "./bots";
import capabilities from "./capabilities";
import client from "./client";
import computer from "./computer";
import home from "./home";
import messages from "./messages";
import shared from "./shared";
import shell from "./shell";
import thread from "./thread";
import tools from "./tools";
import ui from "./ui";
import voice from "./voice";

export const NL_MESSAGES: Readonly<Record<string, string>> = {
  ...shared,
  ...client,
  ...ui,
  ...shell,
  ...thread,
  ...messages,
  ...home,
  ...account,
  ...artifacts,
  ...voice,
  ...computer,
  ...capabilities,
  ...bots,
  ...tools,
};

export const PEER_MESSAGE_FORMS = {
  one: "{count} bericht met {peer}",
  other: "{count} berichten met {peer}",
};

export default { messages: NL_MESSAGES, peerForms: PEER_MESSAGE_FORMS };
