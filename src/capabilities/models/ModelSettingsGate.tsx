import type { ReactNode } from "react";
import { useHostedService } from "@/client/server/hostedService";
import { ReturnTo } from "@/ui/navigation/ReturnTo";

/** Keeps the settings of models and voices off the hosted service, which brings its own. */
export function ModelSettingsGate({ children }: { children: ReactNode }) {
  return useHostedService() ? <ReturnTo href="/" /> : children;
}
