/** Which chat apps lead to the user's bots, who asks to talk there, and where bots take part. */
import { router } from "expo-router";
import { type ReactNode, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { messagingConnectOptions, messagingProviderName } from "@/shared/messaging/providers";
import { NativeActionButton, type Prominence } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsMenuRow } from "@/ui/controls/SettingsMenuRow";
import { useStackedSettings } from "@/ui/controls/textScaling";
import { LateGroups } from "@/ui/layout/LateGroups";
import { LoadState } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { confirm } from "@/ui/sheets/confirm";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { type Messaging, useMessaging } from "./useMessaging";

export function MessagingSettings() {
  const messaging = useMessaging();
  const { data, error, reload } = messaging;
  const [chosenBotId, chooseBot] = useState("");
  const bot = data?.bots.find(({ id }) => id === chosenBotId) ?? data?.bots[0];
  const groups = data && { ...messaging, data, botId: bot?.id ?? "" };
  // The code stands below the button that asks for it.
  const isForSlack = messaging.link?.provider === "slack";
  if (data && hasNothing(data)) return <NoChatApps />;
  return (
    <SettingsPage>
      <LoadState data={data} error={error} reload={reload} />
      <PageError>{messaging.actionError}</PageError>
      {groups && (
        <>
          <LateGroups>
            <Requests {...groups} />
          </LateGroups>
          <LateGroups>
            <Slack {...groups} />
            {isForSlack && <LinkCode {...groups} />}
          </LateGroups>
          <LateGroups>
            <Identities {...groups} />
          </LateGroups>
          <Connect
            {...groups}
            onChooseBot={(id) => {
              chooseBot(id);
              messaging.dropLink();
            }}
          />
          <LateGroups>{!isForSlack && <LinkCode {...groups} />}</LateGroups>
          <Conversations {...groups} />
        </>
      )}
    </SettingsPage>
  );
}

const hasNothing = ({ status, installed, channels, connections, spaces }: Messaging) =>
  !installed.available &&
  !(status.enabled && status.providers.length > 0) &&
  [installed.installations, status.identities, channels, connections].flat().length === 0 &&
  spaces.current.externalConversations.length === 0;

function NoChatApps() {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  return (
    <SettingsPage>
      <Text style={[typeScale.secondary, styles.nothing, { color: mutedForeground }]}>
        {t("No chat apps on this server")}
      </Text>
    </SettingsPage>
  );
}

type GroupProps = ReturnType<typeof useMessaging> & {
  data: Messaging;
  /** The bot to which an app would be linked, or "". */
  botId: string;
};

function Requests({ data, answerInvitation, answerPeer, busy }: GroupProps) {
  const { t } = useI18n();
  const answers = (about: string, respond: (accept: boolean) => void) => (
    <RowButtons>
      <RowButton
        label={t("Approve")}
        about={about}
        prominence="primary"
        disabled={busy}
        onPress={() => respond(true)}
      />
      <RowButton
        label={t("Decline")}
        about={about}
        disabled={busy}
        onPress={() => respond(false)}
      />
    </RowButtons>
  );
  const invitations = data.channels.filter(({ status }) => status === "invited");
  const requests = data.connections.filter(({ status, incoming }) => {
    return status === "pending" && incoming;
  });
  return (
    <SettingsGroup label={t("Requests")}>
      {invitations.map((channel) => (
        <SettingsRow
          key={channel.id}
          title={channel.name || t("Group")}
          detail={channelDetail(channel, data)}
          trailing={answers(channel.name || t("Group"), (accept) =>
            answerInvitation(channel.id, accept),
          )}
        />
      ))}
      {requests.map((peer) => (
        <SettingsRow
          key={peer.id}
          title={peerTitle(peer)}
          trailing={answers(peerTitle(peer), (accept) => answerPeer(peer.id, accept))}
        />
      ))}
    </SettingsGroup>
  );
}

const peerTitle = ({ peerOwnerLabel: owner, peerBotName: bot }: Messaging["connections"][number]) =>
  t("{owner}'s {bot}", { owner, bot });

/** With several identities, the text also says whose room this is. */
function channelDetail(
  { provider, identityId }: Pick<Messaging["channels"][number], "provider" | "identityId">,
  { status: { identities } }: Messaging,
) {
  const owner = identities.find(({ id }) => id === identityId);
  const botName = identities.length > 1 ? owner?.botName : undefined;
  return [messagingProviderName(provider), botName].filter(Boolean).join(", ");
}

function Slack({ data, botId, busy, startLink, install, uninstall }: GroupProps) {
  const { t } = useI18n();
  const { bots, status } = data;
  const { installations, available, personalLinkAvailable } = data.installed;
  const workspaces = installations.filter(({ provider }) => provider === "slack");
  const canLinkSelf = personalLinkAvailable && status.providers.includes("slack");
  const linkSelf = canLinkSelf && (
    <RowButton
      label={t("Link DMs")}
      about="Slack"
      disabled={busy || !botId}
      onPress={() => void startLink(botId, "slack")}
    />
  );
  if (workspaces.length === 0) {
    return (
      <SettingsGroup>
        {available && (
          <SettingsRow
            title="Slack"
            detail={t("Chat with your bot from Slack.")}
            trailing={
              <RowButtons>
                {linkSelf}
                <RowButton
                  label={t("Connect")}
                  about="Slack"
                  disabled={busy}
                  onPress={() => void install()}
                />
              </RowButtons>
            }
          />
        )}
      </SettingsGroup>
    );
  }
  return (
    <SettingsGroup>
      {workspaces.map(({ id, provider, workspaceName, ...workspace }) => {
        const bot = workspace.botName || bots.find((each) => each.id === workspace.botId)?.name;
        return (
          <SettingsRow
            key={id}
            title={messagingProviderName(provider)}
            detail={[workspaceName, bot].filter(Boolean).join(", ")}
            trailing={
              <RowButtons>
                {status.providers.includes(provider) && (
                  <RowButton
                    label={t("Link DMs")}
                    about={workspaceName}
                    disabled={busy}
                    onPress={() => void startLink(workspace.botId, provider)}
                  />
                )}
                <RowButton
                  label={t("Disconnect")}
                  about={workspaceName}
                  prominence="destructive"
                  disabled={busy}
                  onPress={() => {
                    const name = workspaceName || messagingProviderName(provider);
                    const title = t("Disconnect {name}?", { name });
                    const message = t("Your bots will no longer answer there.");
                    confirm({ title, message, action: t("Disconnect") }, () => uninstall(id));
                  }}
                />
              </RowButtons>
            }
          />
        );
      })}
      {linkSelf && <SettingsRow title="Slack" trailing={linkSelf} />}
      {available && (
        <SettingsRow
          tinted
          title={t("Add workspace")}
          disabled={busy}
          dimmed={busy}
          onPress={() => void install()}
        />
      )}
    </SettingsGroup>
  );
}

function Identities({ data, busy, unlink }: GroupProps) {
  const { t } = useI18n();
  return (
    <SettingsGroup>
      {data.status.identities.map(({ id, provider, address, botName }) => (
        <SettingsRow
          key={id}
          title={messagingProviderName(provider)}
          detail={`${address}, ${botName}`}
          trailing={
            <RowButton
              label={t("Unlink")}
              about={address}
              prominence="destructive"
              disabled={busy}
              onPress={() => {
                const title = t("Unlink {name}?", { name: address });
                const message = t("Your bots will no longer answer there.");
                confirm({ title, message, action: t("Unlink") }, () => unlink(id));
              }}
            />
          }
        />
      ))}
    </SettingsGroup>
  );
}

interface ConnectProps extends GroupProps {
  onChooseBot: (botId: string) => void;
}

function Connect({ data, botId, busy, startLink, onChooseBot }: ConnectProps) {
  const { t } = useI18n();
  const { bots, status, installed } = data;
  const botName = bots.find(({ id }) => id === botId)?.name;
  const offered = messagingConnectOptions(
    status.enabled ? status.providers : [],
    installed.available,
  );
  const linkable = offered.filter(({ method }) => method === "link");
  const canLinkSelf = installed.personalLinkAvailable && status.providers.includes("slack");
  return (
    <SettingsGroup>
      {bots.length > 1 && (linkable.length > 0 || canLinkSelf) && (
        <SettingsMenuRow
          title={t("Bot")}
          value={botName}
          accessibilityLabel={t("Bot")}
          accessibilityValue={{ text: botName }}
          actions={bots.map(({ id, name }) => ({
            id,
            title: name,
            state: id === botId ? "on" : "off",
          }))}
          onAction={onChooseBot}
        />
      )}
      {botId !== "" && linkable.length > 0 && (
        <SettingsMenuRow
          title={t("Connect a chat app")}
          disabled={busy}
          actions={linkable.map(({ provider }) => ({
            id: provider,
            title: messagingProviderName(provider),
          }))}
          onAction={(provider) => void startLink(botId, provider)}
        />
      )}
    </SettingsGroup>
  );
}

function LinkCode({ link, data }: GroupProps) {
  const { t } = useI18n();
  const { foreground } = useMobileTokens();
  if (!link) return null;
  const { code, provider } = link;
  const app = messagingProviderName(provider);
  const address = data.status.addresses?.[provider];
  return (
    <Text
      selectable
      accessibilityRole="alert"
      accessibilityLiveRegion="assertive"
      style={[styles.code, { color: foreground }]}
    >
      {address
        ? t("Send {code} to {address} from {app} within 10 minutes.", { code, address, app })
        : t("Send {code} from {app} within 10 minutes.", { code, app })}
    </Text>
  );
}

function Conversations({ data, busy, leave, revoke }: GroupProps) {
  const { t } = useI18n();
  const { externalConversations: rooms } = data.spaces.current;
  const peers = data.connections.filter(
    ({ status, incoming }) => status === "approved" || (status === "pending" && !incoming),
  );
  return (
    <SettingsGroup label={t("Conversations")}>
      {data.channels
        .filter(({ status }) => status === "approved")
        .map((channel) => (
          <SettingsRow
            key={channel.id}
            title={channel.name || t("Group")}
            detail={channelDetail(channel, data)}
            trailing={
              <RowButton
                label={t("Leave")}
                about={channel.name || t("Group")}
                disabled={busy}
                onPress={() => {
                  const title = t("Leave {name}?", { name: channel.name || t("Group") });
                  const message = t("Your bots will no longer answer there.");
                  confirm({ title, message, action: t("Leave") }, () => leave(channel.id));
                }}
              />
            }
          />
        ))}
      {peers.map((peer) => (
        <SettingsRow
          key={peer.id}
          title={peerTitle(peer)}
          value={peer.status === "pending" ? t("Pending") : undefined}
          trailing={
            peer.status === "approved" && (
              <RowButton
                label={t("Revoke")}
                about={peerTitle(peer)}
                disabled={busy}
                onPress={() => revoke(peer.id)}
              />
            )
          }
        />
      ))}
      {rooms.map(({ id: conversationId, displayName, provider }) => (
        <SettingsRow
          key={conversationId}
          title={displayName || t("External conversation")}
          detail={messagingProviderName(provider)}
          chevron="right"
          disabled={busy}
          onPress={() =>
            router.push({ pathname: "/team-conversation", params: { conversationId } })
          }
        />
      ))}
    </SettingsGroup>
  );
}

/** Long words go on another line before they press on the title. */
function RowButtons({ children }: { children: ReactNode }) {
  const isBelow = useStackedSettings();
  return <View style={[styles.buttons, !isBelow && styles.besideTitle]}>{children}</View>;
}

interface ButtonProps {
  label: string;
  /** The row's title, which stands beside it. */
  about: string | null | undefined;
  prominence?: Prominence;
  disabled: boolean;
  onPress: () => void;
}

function RowButton({ prominence = "quiet", about, ...button }: ButtonProps) {
  // With large text the button stands below the title, where the title begins.
  const isBelow = useStackedSettings();
  return (
    <NativeActionButton
      size="compact"
      fill={false}
      prominence={prominence}
      style={[!isBelow && styles.button, prominence === "quiet" && styles.words]}
      about={about ?? undefined}
      {...button}
    />
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 4 },
  besideTitle: { maxWidth: "60%", justifyContent: "flex-end" },
  button: { alignSelf: "center" },
  // Buttons without an edge end where the other rows do.
  words: { marginEnd: -6 },
  nothing: { textAlign: "center", paddingVertical: 24 },
  code: { fontSize: 16, lineHeight: 23, paddingHorizontal: 16 },
});
