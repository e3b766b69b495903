import { approvalsInForce, gateFor, storeRule } from "../world/approvals";
import { newId } from "../world/records";
import type { Scene } from "./scene";

const SITE = "api.example.com";

/** Sends a newsletter, if the user's mode and rules let it, or else the user does. */
export async function sendNewsletter(scene: Scene) {
  const { run } = scene;
  const gate = gateFor(scene, { toolName: "web_post", site: SITE });
  if (gate === "deny") return run.say(`Your rules block ${SITE}, so nothing was sent.`);
  const answer = gate === "ask" ? await askForLeave(scene) : "allow";
  if (answer === "always") {
    const rule = { effect: "always_allow", matchKind: "site", matchValue: SITE } as const;
    storeRule(approvalsInForce(scene), rule);
  }
  const isAllowed = answer === "allow" || answer === "always";
  return run.say(isAllowed ? "Sent to 214 people." : "All right, nothing was sent.");
}

const askForLeave = ({ run, text }: Scene) =>
  run.ask({
    kind: "ask",
    text: "Send the newsletter to 214 people?",
    detail: /approve:\s*([\s\S]+)/i.exec(text)?.[1] ?? `POST https://${SITE}/v1/messages`,
    site: SITE,
    approvalEffectId: newId(),
    actions: [
      { id: "allow", label: "Allow" },
      { id: "always", label: "Always allow" },
      { id: "deny", label: "Deny" },
    ],
  });
