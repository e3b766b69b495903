/** Keeps what fails on one screen from taking the others along, and the way back to them. */
import type { ReactNode } from "react";
import { useI18n } from "@/i18n/useI18n";
import { AppErrorBoundary } from "./AppErrorBoundary";

export function ScreenErrorBoundary({ children }: { children: ReactNode }) {
  const { t } = useI18n();
  return (
    <AppErrorBoundary message={t("Something went wrong. Try again.")}>{children}</AppErrorBoundary>
  );
}
