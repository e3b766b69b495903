/**
 * An address in which its site stands out. Anybody can put the name of a known one in front of their own:
 * only the end of a host says whose it is.
 */
import { Text } from "react-native";
import { urlSite } from "@/shared/links/sites";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight } from "@/ui/tokens/tokens";

interface Props {
  /** What `children` shows, whole or in part. */
  address: string | undefined;
  children: string;
}

export function WithSite({ address = "", children: label }: Props) {
  const { foreground } = useMobileTokens();
  const site = urlSite(address);
  const at = site ? label.lastIndexOf(site) : -1;
  if (!site || at < 0) return label;
  return (
    <>
      {label.slice(0, at)}
      <Text style={{ color: foreground, fontWeight: fontWeight.semibold }}>{site}</Text>
      {label.slice(at + site.length)}
    </>
  );
}
