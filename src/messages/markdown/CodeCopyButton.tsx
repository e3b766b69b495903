import { useI18n } from "@/i18n/useI18n";
import { clipboard } from "@/platform/clipboard";
import { CopyButton } from "@/ui/controls/CopyButton";

/** Stands beside a block of code. */
export function CodeCopyButton({ code }: { code: string }) {
  const { t } = useI18n();
  const copy = () => clipboard.writeText(code);
  return <CopyButton label={t("Copy code")} copy={copy} />;
}
