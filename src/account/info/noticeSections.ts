import { t } from "@/i18n/translate";

/** Name, version, licence. */
type PackageLine = [string, string, string];

/** Written by `npm run notices`. */
export interface LegalNotices {
  intro: string;
  apache: string;
  packages: PackageLine[];
  missing: PackageLine[];
  texts: { packages: string[]; text: string }[];
}

const lines = (packages: PackageLine[]) =>
  packages.map(([name, version, license]) => `${name} ${version} (${license})`).join("\n");

interface Section {
  key: string;
  heading?: string;
  body: string;
}

export const noticeSections = (notices: LegalNotices): Section[] => [
  { key: "intro", body: t(notices.intro) },
  { key: "apache", heading: "Apache License 2.0", body: notices.apache },
  { key: "packages", heading: t("Bundled dependencies"), body: lines(notices.packages) },
  {
    key: "missing",
    heading: t("Packages without a license file"),
    body: lines(notices.missing),
  },
  ...notices.texts.map(({ packages, text }, at) => ({
    key: `text-${at}`,
    heading: packages.join(", "),
    body: text,
  })),
];
