/** A message that the user has sent and the server has not confirmed, and what carries it. */
import type { ProcedureInput, ProcedurePath, ProcedureReply } from "@/contract/procedures/types";
import type { ComposerSendPlan } from "@/shared/composer/sendPlan";
import type { OutboxOwner } from "./outboxOwner";

export interface SendAttachment {
  id: string;
  name: string;
  mimeType: string;
  /** Empty while the content lies only on disk. */
  contentBase64: string;
  previewUri?: string | undefined;
}

export interface UnsentSendPayload {
  /** The group or bot of the chat in which the message was written. */
  originThreadKey: string;
  /** The text as it was typed. */
  displayText: string;
  replyPreview: string | null;
  initialBotTarget?: string;
  botTarget?: string;
  groupTarget?: string;
  /** The text named another group, and the message goes there. */
  reroutedToGroup: boolean;
  plan: ComposerSendPlan;
  attachments: SendAttachment[];
  replyTargetId?: string;
  replyQuote: string | null;
}

/** Who writes now, and where. */
export interface OutboxScope extends OutboxOwner {
  spaceId: string | null;
}

export interface UnsentSend extends OutboxScope {
  payload: UnsentSendPayload;
  /** Never changes, also not across restarts: the server answers a repeated one only once. */
  clientNonce: string;
  /** The files that the server has stored already, by attachment id. */
  artifactIds: ReadonlyMap<string, string>;
  /** "refused" can only be deleted, "failed" can be tried again. */
  state: "queued" | "pending" | "failed" | "refused";
  /** Set once the server has accepted the message; it then waits for the chat to show it. */
  acceptedSeq?: number;
  error?: string;
  /** The model can't read the images. The user may send them as files. */
  imageConfirmation?: boolean;
  imageHandling?: "confirm" | "file";
}

export type SendRequest = <P extends ProcedurePath>(
  procedure: P,
  input: ProcedureInput<P>,
  options?: { timeoutMs?: number },
) => Promise<ProcedureReply<P>>;

/** Keeps undelivered sends over restarts and sessions. Any call may fail. */
export interface OutboxDisk {
  /** Moves the attachments to disk and gives the send without their contents; null: no room. */
  admit(send: UnsentSend): UnsentSend | null;
  save(owner: OutboxOwner, sends: readonly UnsentSend[]): void;
  load(owner: OutboxOwner): UnsentSend[];
  /** The send with the contents that are still to be uploaded. */
  hydrate(send: UnsentSend): Promise<UnsentSend>;
  forget(send: UnsentSend): void;
}

/** What the outbox needs of the app: `unsentSends` gives it. Tests put others in its place. */
export interface OutboxHost {
  requestFor(spaceId: string | null): SendRequest;
  serverReachable(): boolean;
  /** Asks the server who the user is. When the session is over, that leads to signing in. */
  isSignedIn(): Promise<boolean>;
  scope(): OutboxScope | null;
  disk: OutboxDisk;
  errorText(failure: unknown): string;
  notDelivered(send: UnsentSend): void;
}
