import { systemPath } from "@/shell/systemPath";
import { openChatOnce } from "@/ui/navigation/openChatOnce";

export const redirectSystemPath = (link: Parameters<typeof systemPath>[0]) =>
  systemPath(link, openChatOnce);
