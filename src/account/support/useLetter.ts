import { rpc } from "@/client/rpc/rpc";
import { useMakeOnce } from "@/client/screen/useMakeOnce";

/** Sends a letter to support, once also where an answer gets lost. Gives its ticket. */
export function useLetter() {
  const makeOnce = useMakeOnce();
  return (subject: string, body: string) =>
    makeOnce("support/createTicket", { subject, body }, async () => {
      const tickets = await rpc("support/listTickets");
      const latest = tickets.find((ticket) => ticket.subject === subject.trim());
      const letter = latest && (await rpc("support/getTicket", { ticketId: latest.id }));
      return letter?.messages[0]?.body === body.trim() ? letter : undefined;
    });
}
