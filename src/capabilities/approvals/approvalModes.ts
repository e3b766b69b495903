import type { ApprovalMode } from "@/shared/approvals/actionGate";

interface Settings {
  mode: ApprovalMode;
  /** Whether a model can decide in the user's place. */
  checkerAvailable: boolean;
}

export const APPROVAL_MODE_LABELS: Record<ApprovalMode, string> = {
  never: "Never ask",
  auto: "Auto",
  ask: "Ask",
};

/** The modes to choose from. The one in force is always among them. */
export const offeredModes = ({ mode, checkerAvailable }: Settings): ApprovalMode[] =>
  checkerAvailable || mode === "auto" ? ["never", "auto", "ask"] : ["never", "ask"];
