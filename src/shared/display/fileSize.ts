/** How large a file is, for people. */

const UNITS = ["B", "KB", "MB", "GB", "TB"] as const;

interface FileSizeParts {
  amount: string;
  unit: (typeof UNITS)[number];
}

const oneDecimal = (value: number) => Math.round(value * 10) / 10;

export function fileSizeParts(bytes: number, locale?: string): FileSizeParts | undefined {
  if (!Number.isFinite(bytes) || bytes < 0) return undefined;
  let step = 0;
  let value = bytes;
  // Rounding is looked at too: just under a megabyte is "1 MB", not "1024 KB".
  while ((step === 0 ? value : oneDecimal(value)) >= 1024 && step < UNITS.length - 1) {
    value /= 1024;
    step++;
  }
  const unit = UNITS[step] ?? "TB";
  if (unit === "B") return { amount: String(Math.round(value)), unit };
  const rounded = oneDecimal(value);
  const amount = locale
    ? new Intl.NumberFormat(locale, { maximumFractionDigits: 1 }).format(rounded)
    : String(rounded);
  return { amount, unit };
}

/** Says nothing when the size is unknown. */
export function formatFileSize(bytes: number | undefined): string {
  const parts = fileSizeParts(bytes ?? Number.NaN);
  return parts ? `${parts.amount} ${parts.unit}` : "";
}
