/** What the screens of kids mode ask of the service: those of the parent, and those of the child. */
import type { ProcedureInput, ProcedurePath, ProcedureReply } from "@/contract/procedures/types";

type Answer<Path extends ProcedurePath> = Promise<ProcedureReply<Path>>;
type Call<Path extends ProcedurePath> = (input: ProcedureInput<Path>) => Answer<Path>;

export interface KidsApi {
  summary(): Answer<"kids/summary">;
  profile: {
    create: Call<"kids/profile/create">;
    delete: Call<"kids/profile/delete">;
  };
  pin: {
    set: Call<"kids/pin/set">;
    verify: Call<"kids/pin/verify">;
    reset: Call<"kids/pin/reset">;
  };
  pairing: {
    create: Call<"kids/pairing/create">;
    redeem: Call<"kids/pairing/redeem">;
  };
  homework: {
    /** Takes the address of a photo on the device. */
    upload(photo: { uri: string }): Answer<"kids/homework/upload">;
  };
  /** Answers the child whose session runs on this device. */
  me(): Answer<"kids/me">;
  session: { start: Call<"kids/session/start"> };
  controls: {
    get: Call<"kids/controls/get">;
    update: Call<"kids/controls/update">;
  };
  activity: {
    list: Call<"kids/activity/list">;
    clear: Call<"kids/activity/clear">;
  };
  alerts: {
    list: Call<"kids/alerts/list">;
    delete: Call<"kids/alerts/delete">;
    /** Answers the alert as it is now. */
    acknowledge(input: ProcedureInput<"kids/alerts/acknowledge">): Promise<KidsAlert>;
  };
  report: {
    list: Call<"kids/report/list">;
    delete: Call<"kids/report/delete">;
  };
}

export type KidsAlert = ProcedureReply<"kids/alerts/list">["items"][number];

/** The child's conversation with the tutor. */
export interface ChildChat {
  get(): Answer<"kids/chat/get">;
  messages: Call<"kids/chat/messages">;
  send(
    input: ProcedureInput<"kids/chat/send">,
  ): Promise<Pick<ProcedureReply<"kids/chat/send">, "runId" | "seq">>;
  stop(): Answer<"kids/chat/stop">;
}

/** Why a call was refused. The feature's own code comes before the general one of the failure. */
export function kidsErrorCode(error: unknown): string | undefined {
  if (typeof error !== "object" || error === null) return undefined;
  const { data, code } = error as { data?: { code?: unknown } | null; code?: unknown };
  const reason = data?.code ?? code;
  return typeof reason === "string" ? reason : undefined;
}
