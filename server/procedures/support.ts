/** Letters to the people who help. On this server they answer at once, always alike. */
import { ORPCError } from "@orpc/server";
import type { ProcedureReply } from "@/contract/procedures/types";
import type { Account } from "../world/Account";
import { newId, now } from "../world/records";
import type { Handlers } from "./caller";

type Ticket = ProcedureReply<"support/getTicket">;

const tickets = new WeakMap<Account, Ticket[]>();

function ticketOf(account: Account, ticketId: string): Ticket {
  const ticket = tickets.get(account)?.find(({ id }) => id === ticketId);
  if (!ticket) throw new ORPCError("NOT_FOUND");
  return ticket;
}

const ANSWER_AFTER_MS = 1500;

function write(ticket: Ticket, author: "customer" | "operator", body: string) {
  ticket.messages.push({ id: newId(), author, body: body.trim(), createdAt: now() });
  ticket.updatedAt = now();
  ticket.status = author === "customer" ? "open" : "pending";
  ticket.unread = author === "operator";
  if (author === "operator") return;
  const answer = "Thank you for writing. We are looking into it.";
  setTimeout(() => write(ticket, "operator", answer), ANSWER_AFTER_MS).unref();
}

export const supportProcedures: Handlers = {
  "support/channels": () => ({
    whatsappUrl: "https://example.com/whatsapp",
    email: "help@tuvi.test",
  }),
  "support/listTickets": (_, { account }) => tickets.get(account) ?? [],
  "support/createTicket": ({ subject, body }, { account }) => {
    const times = { createdAt: now(), updatedAt: now() };
    const about = { id: newId(), subject, status: "open", unread: false } as const;
    const ticket: Ticket = { ...about, ...times, messages: [], senderVerified: true };
    write(ticket, "customer", body);
    tickets.set(account, [ticket, ...(tickets.get(account) ?? [])]);
    return ticket;
  },
  "support/getTicket": ({ ticketId }, { account }) =>
    Object.assign(ticketOf(account, ticketId), { unread: false }),
  "support/reply": ({ ticketId, body }, { account }) => {
    const ticket = ticketOf(account, ticketId);
    write(ticket, "customer", body);
    return ticket;
  },
};
