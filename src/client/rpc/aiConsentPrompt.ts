/** Asks whether data may go to an AI service. Reading its privacy page first keeps the question. */

import type { AiRecipient } from "@/contract/account/aiConsent";
import { AI_DATA_DISCLOSURES, AI_PRIVACY_URL } from "@/contract/account/aiConsentValues";
import { t } from "@/i18n/translate";
import { appState } from "@/platform/appState";
import { dialogs } from "@/platform/dialogs";
import { openWebPage } from "../openWebPage";

export const FOREGROUND_FALLBACK_MS = 400;

export function promptAiConsent(
  recipient: Pick<AiRecipient, "name" | "detail" | "use">,
  privacyUrl: string = AI_PRIVACY_URL,
): Promise<boolean> {
  return new Promise((resolve) => new ConsentQuestion(recipient, privacyUrl, resolve).ask());
}

class ConsentQuestion {
  private phase: "hidden" | "showing" | "reading" | "settled" = "hidden";
  private leftApp = false;
  /** Tells the visits to the privacy page apart. */
  private visit = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private readonly stopWatching: () => void;

  constructor(
    private readonly recipient: Pick<AiRecipient, "name" | "detail" | "use">,
    private readonly privacyUrl: string,
    private readonly answer: (allowed: boolean) => void,
  ) {
    this.stopWatching = appState.subscribe(() => this.appMoved());
  }

  ask() {
    if (this.phase !== "hidden") return;
    this.phase = "showing";
    const visit = this.visit;
    const { name, detail, use } = this.recipient;
    const disclosure = AI_DATA_DISCLOSURES[use];
    const paragraphs = [
      detail,
      disclosure && t(disclosure),
      t("You can turn this off in Account → AI data sharing."),
    ];
    dialogs.alert(
      t("Share data with {name}?", { name }),
      paragraphs.filter(Boolean).join("\n\n"),
      [
        { text: t("Not now"), style: "cancel", onPress: () => this.settle(false) },
        { text: t("Privacy policy"), onPress: () => this.readPrivacyPage() },
        { text: t("Allow"), onPress: () => this.settle(true) },
      ],
      {
        onDismiss: () => {
          if (visit === this.visit) this.settle(false);
        },
      },
    );
  }

  private settle(allowed: boolean) {
    if (this.phase === "settled") return;
    this.phase = "settled";
    clearTimeout(this.timer);
    this.stopWatching();
    this.answer(allowed);
  }

  private readPrivacyPage() {
    if (this.phase === "settled") return;
    this.phase = "reading";
    this.visit += 1;
    const visit = this.visit;
    this.leftApp = appState.current() !== "active";
    // A page that opens inside the app never takes it out of the foreground.
    this.askIn(FOREGROUND_FALLBACK_MS, () => !this.leftApp && appState.current() === "active");
    openWebPage(this.privacyUrl).catch(() => {
      if (visit === this.visit && this.phase === "reading") this.askIn(0);
    });
  }

  private appMoved() {
    if (this.phase !== "reading") return;
    if (appState.current() === "active") return this.askIn(0);
    this.leftApp = true;
    clearTimeout(this.timer);
  }

  private askIn(ms: number, wanted = () => true) {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => {
      if (this.phase !== "reading" || !wanted()) return;
      this.phase = "hidden";
      this.ask();
    }, ms);
  }
}
