/** Help: short answers, other ways to reach the people who help, and letters to them. */
import { router } from "expo-router";
import { useState } from "react";
import { rpcQuery } from "@/client/cache/queryCache";
import { tellFailure } from "@/client/errors/alertFailure";
import { openWebPage } from "@/client/openWebPage";
import { useLoaded } from "@/client/screen/useLoaded";
import { useVisit } from "@/client/screen/useVisit";
import type { SupportTicket } from "@/contract/account/support";
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { links } from "@/platform/links";
import { HELP_ARTICLES, helpLocale } from "@/shared/account/helpArticles";
import { SettingsGroup, SettingsInputRow, SettingsRow } from "@/ui/controls/SettingsGroup";
import { LateGroups } from "@/ui/layout/LateGroups";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { MessageForm } from "./MessageForm";
import { useLetter } from "./useLetter";

const SHORTEST_SUBJECT = 3;
const LONGEST_SUBJECT = 200;

const ticketHref = (id: string) => ({ pathname: "/support-ticket", params: { id } }) as const;

export function SupportScreen() {
  const { t, locale } = useI18n();
  const language = helpLocale(dateLocaleForUi(locale));
  // What can't be read leaves its group as it was: writing to support must work without it.
  const { data: channels, error } = useLoaded(rpcQuery("support/channels"));
  const { data: tickets = [] } = useLoaded(rpcQuery("support/listTickets"));
  const { whatsappUrl, email } = channels ?? {};
  const isReading = !channels && !error;
  const contact = (
    title: string,
    address: string | null | undefined,
    open: (address: string) => Promise<unknown>,
  ) =>
    (address || isReading) && (
      <SettingsRow
        title={title}
        chevron="right"
        dimmed={!address}
        disabled={!address}
        onPress={() => address && void open(address).catch(tellFailure)}
      />
    );
  const labels: Record<SupportTicket["status"], string> = {
    open: t("Not answered yet"),
    pending: t("Answered"),
    solved: t("Solved"),
  };
  return (
    <SettingsPage>
      <SettingsGroup label={t("Help articles")}>
        {HELP_ARTICLES.map(({ id, title, body }) => (
          <SettingsRow
            key={id}
            title={title[language]}
            chevron="right"
            onPress={() => dialogs.alert(title[language], body[language])}
          />
        ))}
      </SettingsGroup>
      <LateGroups>
        <SettingsGroup label={t("Contact")}>
          {contact("WhatsApp", whatsappUrl, openWebPage)}
          {contact(t("Email"), email, (address) => links.open(`mailto:${address}`))}
        </SettingsGroup>
      </LateGroups>
      <NewTicket />
      <SettingsGroup label={t("Your tickets")}>
        {tickets.map(({ id, subject, status }) => (
          <SettingsRow
            key={id}
            title={subject}
            value={labels[status]}
            chevron="right"
            onPress={() => router.push(ticketHref(id))}
          />
        ))}
      </SettingsGroup>
    </SettingsPage>
  );
}

function NewTicket() {
  const { t } = useI18n();
  const [subject, setSubject] = useState("");
  const visit = useVisit();
  const sendLetter = useLetter();
  const send = async (body: string) => {
    const isHere = visit();
    const { id } = await sendLetter(subject, body);
    setSubject("");
    if (isHere()) router.push(ticketHref(id));
  };
  return (
    <MessageForm
      label={t("New ticket")}
      name={t("Message")}
      placeholder={t("How can we help?")}
      isComplete={subject.trim().length >= SHORTEST_SUBJECT}
      isBegun={subject.trim() !== ""}
      send={send}
    >
      <SettingsInputRow
        accessibilityLabel={t("Subject")}
        placeholder={t("Subject")}
        maxLength={LONGEST_SUBJECT}
        value={subject}
        onChangeText={setSubject}
      />
    </MessageForm>
  );
}
