/** One letter to support, with all answers. */
import { useLocalSearchParams } from "expo-router";
import { rpcQuery } from "@/client/cache/queryCache";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/screen/useLoaded";
import { dayAndClock } from "@/i18n/relativeTime";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { LateGroups } from "@/ui/layout/LateGroups";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { MessageForm } from "./MessageForm";

export function SupportTicketScreen() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  return <SettingsPage>{id && <Ticket ticketId={id} />}</SettingsPage>;
}

function Ticket({ ticketId }: { ticketId: string }) {
  const { t } = useI18n();
  const loaded = useLoaded(
    rpcQuery("support/getTicket", { ticketId }),
    t("Could not load the ticket"),
  );
  const { data: ticket, show } = loaded;
  if (!ticket) return <LoadState {...loaded} />;
  const time = (date: string) => dayAndClock(new Date(date));
  return (
    <>
      <LoadState {...loaded} />
      <LateGroups>
        <SettingsGroup label={ticket.subject}>
          {ticket.messages.map(({ id, author, body, createdAt }) => (
            <SettingsRow
              key={id}
              title={body}
              detail={`${author === "customer" ? t("You") : t("Tuvi support")} · ${time(createdAt)}`}
            />
          ))}
        </SettingsGroup>
      </LateGroups>
      <MessageForm
        name={t("Reply")}
        placeholder={t("Write a reply")}
        send={async (body) => show(await rpc("support/reply", { ticketId, body }))}
      />
    </>
  );
}
