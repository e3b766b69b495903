/** One letter to support, with all answers. */
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/useLoaded";
import { useOneAtATime } from "@/client/useOneAtATime";
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { SettingsGroup, SettingsInputRow, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { LONGEST_MESSAGE } from "./SupportScreen";

const WHEN = { day: "2-digit", month: "short", hour: "2-digit", minute: "2-digit" } as const;

export function SupportTicketScreen() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  return <SettingsPage>{id && <Ticket ticketId={id} />}</SettingsPage>;
}

function Ticket({ ticketId }: { ticketId: string }) {
  const { t, locale } = useI18n();
  const { data: ticket, show } = useLoaded(async () => {
    try {
      return await rpc("support/getTicket", { ticketId });
    } catch (failure) {
      dialogs.alert(t("Could not load the ticket"));
      throw failure;
    }
  });
  const [reply, setReply] = useState("");
  const { busy, run } = useOneAtATime();
  if (!ticket) return null;
  const send = async () => {
    try {
      show(await rpc("support/reply", { ticketId, body: reply }));
      setReply("");
    } catch {
      dialogs.alert(t("Could not send your message"));
    }
  };
  const canSend = !busy && reply.trim() !== "";
  const time = (date: string) => new Date(date).toLocaleString(dateLocaleForUi(locale), WHEN);
  return (
    <>
      <SettingsGroup label={ticket.subject}>
        {ticket.messages.map(({ id, author, body, createdAt }) => (
          <SettingsRow
            key={id}
            title={body}
            detail={`${author === "customer" ? t("You") : t("Tuvi support")} · ${time(createdAt)}`}
          />
        ))}
      </SettingsGroup>
      <SettingsGroup>
        <SettingsInputRow
          multiline
          accessibilityLabel={t("Reply")}
          placeholder={t("Write a reply")}
          maxLength={LONGEST_MESSAGE}
          value={reply}
          onChangeText={setReply}
        />
        <SettingsRow
          prominent
          title={t("Send")}
          disabled={!canSend}
          dimmed={!canSend}
          onPress={() => void run(send)}
        />
      </SettingsGroup>
    </>
  );
}
