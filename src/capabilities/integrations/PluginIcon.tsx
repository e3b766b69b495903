/** A plugin's logo, or the icon of its web site. */
import { useEffect, useState } from "react";
import { loadLinkFavicon } from "@/client/loadLinkFavicon";
import { currentApiBase } from "@/client/server/apiBase";
import { ConnectorIcon } from "./ConnectorIcon";

/** Each site is asked for once, whether it has an icon or not. Only a failure is tried again. */
const favicons = new Map<string, Promise<string | null>>();

function faviconOf(site: string): Promise<string | null> {
  const key = JSON.stringify([currentApiBase(), site]);
  const known = favicons.get(key);
  if (known) return known;
  const asked = loadLinkFavicon(site).then(
    ({ icon }) => icon,
    () => {
      favicons.delete(key);
      return null;
    },
  );
  favicons.set(key, asked);
  return asked;
}

interface Props {
  name: string;
  logo: string | undefined;
  site: string | undefined;
  size: number;
}

export function PluginIcon({ name, logo, site, size }: Props) {
  const wanted = logo ? undefined : site;
  const [found, setFound] = useState<{ site: string; icon: string | null }>();
  useEffect(() => {
    let isWanted = true;
    if (wanted) {
      faviconOf(wanted).then((icon) => {
        if (isWanted) setFound({ site: wanted, icon });
      });
    }
    return () => {
      isWanted = false;
    };
  }, [wanted]);
  const favicon = found && found.site === wanted ? found.icon : null;
  return <ConnectorIcon name={name} logo={logo ?? favicon} size={size} />;
}
