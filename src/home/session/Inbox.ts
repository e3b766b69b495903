/**
 * The inbox of one session: what it holds, and how it stays fresh. Whatever waits for the server
 * checks afterwards that nothing newer has begun, so a late answer never shows.
 */

import { adoptTimeZone } from "@/client/adoptTimeZone";
import { CHAT_CAME, CHAT_LEFT, noteAnswered } from "@/client/cache/changes";
import { loadSavedInbox, type SavedInbox, saveInbox } from "@/client/cache/savedChats";
import type { InboxBot, InboxGroup, InboxSpace } from "@/client/chats/inboxSnapshot";
import { errorText, type LoadFailureKind, loadFailureKind } from "@/client/errors/errorText";
import { appBadgeGeneration } from "@/client/notifications/appBadge";
import { rpc } from "@/client/rpc/rpc";
import { currentApiBase } from "@/client/server/apiBase";
import { setHostedService } from "@/client/server/hostedService";
import { rememberSession } from "@/client/server/place";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { selectInitialSpace } from "@/client/server/spaceSelection";
import { currentSessionGeneration } from "@/client/session/sessionGeneration";
import type { BotSection } from "@/contract/bots/groups";
import type { ProcedureReply } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";
import { isRetryableError } from "@/shared/request/retry";
import { retainEqual } from "@/shared/state/retainEqual";
import { createStore } from "@/shared/state/store";
import { fetchSpaceActivity, NO_ACTIVITY, type SpaceActivity } from "../activity/spaceActivity";
import type { ChatKind } from "../inbox/readState";
import type { Organizing } from "../organize/organizing";

/** The lists of the space in which the user works. */
export interface SpaceLists {
  bots: readonly InboxBot[];
  groups: readonly InboxGroup[];
  botSections: readonly BotSection[];
}

type ChatLists = Pick<SpaceLists, "bots" | "groups">;

export type InboxAccount = SavedInbox["me"] & { email?: string | null };

export interface InboxState extends SpaceLists {
  spaces: readonly InboxSpace[];
  /** Whose lists are shown: its `spaceId` names their space. */
  account?: InboxAccount;
  activity: SpaceActivity;
  /** Another try is under way after a load that failed. */
  loading: boolean;
  refreshing: boolean;
  loadError?: { kind: LoadFailureKind; message: string };
  /** A new bot is being made. */
  isCreating: boolean;
  /** Why something that the user asked for did not happen. The next load clears it. */
  actionError?: string;
  /** The state of the app's badge when the last complete load began. */
  badgeGeneration?: number;
  /** Another space is being selected, or one deleted: nothing may load or open meanwhile. */
  isMoving: boolean;
  /** The same until the new space has loaded, too. The controls for spaces rest. */
  spaceBusy: boolean;
  /** The space that should be selected, and that the device could not store. */
  spaceRecoveryId?: string;
}

const INITIAL: InboxState = {
  bots: [],
  groups: [],
  botSections: [],
  spaces: [],
  activity: NO_ACTIVITY,
  loading: false,
  refreshing: false,
  isCreating: false,
  isMoving: false,
  spaceBusy: false,
};

const chatIds = ({ bots, groups, spaces }: ChatLists & Pick<InboxState, "spaces">) =>
  [{ bots, groups }, ...spaces].flatMap((each) =>
    [...each.bots, ...each.groups].map(({ id }) => id),
  );

/** One message alone changes the list several times: it comes, and the bot begins and ends its work. */
const CHANGES_TOGETHER_MS = 100;

/** False ends a poll: trying again would not help. */
export type PollResult = boolean | undefined;

export class Inbox {
  readonly state = createStore(INITIAL);
  /** How far down the reader of the inbox is. */
  offset = 0;
  /** The chat that is being arranged. */
  organizing: Organizing | undefined;
  private loads = 0;
  private newestLoad: Promise<unknown> | undefined;
  private isOutdated = false;
  /** The activity was asked for in vain. The next load that succeeds brings it. */
  private lacksActivity = false;
  private soon: ReturnType<typeof setTimeout> | undefined;
  private activityLoads = 0;
  private hasLoaded = false;
  private kept: object = {};
  private followsActivity = false;

  /** Most answers of the server say what is shown already, and draw nothing. */
  change(changes: Partial<InboxState>) {
    const state = this.state.get();
    const next = { ...state, ...changes };
    const names = Object.keys(changes) as (keyof InboxState)[];
    if (names.some((name) => next[name] !== state[name])) this.state.set(next);
  }

  /** Read at the very moment of use, because a tap may come before the next drawing. */
  get isClosed(): boolean {
    const { isMoving, spaceRecoveryId } = this.state.get();
    return isMoving || spaceRecoveryId !== undefined;
  }

  /** Shows what the user saw last, unless the server was faster. */
  async showSaved(): Promise<void> {
    const saved = await loadSavedInbox().catch(() => null);
    if (!saved || this.hasLoaded) return;
    const { me: account, ...lists } = saved;
    // The settings have other rows on a server of one's own.
    if (account.hosted !== undefined) setHostedService(account.hosted);
    this.change({ ...lists, account });
  }

  load(): Promise<PollResult> {
    const loading = this.read();
    this.newestLoad = loading;
    return loading;
  }

  private async read(): Promise<PollResult> {
    const badgeGeneration = appBadgeGeneration();
    if (this.isClosed) return undefined;
    this.isOutdated = false;
    this.loads += 1;
    const own = this.loads;
    const isCurrent = this.untilChanged(own);
    const hasFailed = this.state.get().loadError !== undefined;
    this.change({ actionError: undefined, loading: hasFailed });
    try {
      const [navigation, account] = await Promise.all([rpc("spaces/list"), rpc("me")]);
      if (!isCurrent()) return undefined;
      if (!(await selectInitialSpace(account.spaceId))) {
        throw new Error(t("Could not save the default space"));
      }
      if (!isCurrent()) return undefined;
      // The request at the sign-in may have been lost.
      if (!this.hasLoaded) adoptTimeZone(account).catch(() => {});
      this.show(navigation, account);
      this.change({ badgeGeneration, loadError: undefined });
      this.keepOnDevice(navigation, account);
      if (this.lacksActivity) void this.loadActivity();
      return true;
    } catch (error) {
      if (!isCurrent()) return undefined;
      const message = errorText(error, t("Could not load bots"));
      this.change({ loadError: { kind: loadFailureKind(error), message } });
      return isRetryableError(error);
    } finally {
      if (own === this.loads) this.change({ loading: false });
    }
  }

  /**
   * The lists are outdated. Unless a load begins by itself, one does soon, but after the one that is
   * under way: news may come faster than the server answers, and no answer would ever show.
   */
  loadSoon() {
    this.isOutdated = true;
    this.soon ??= setTimeout(async () => {
      await this.newestLoad;
      this.soon = undefined;
      if (this.isOutdated) void this.load();
    }, CHANGES_TOGETHER_MS);
  }

  private untilChanged(own: number): () => boolean {
    const isSameSession = rememberSession();
    return () => own === this.loads && isSameSession();
  }

  private show({ current, spaces }: ProcedureReply<"spaces/list">, account: ProcedureReply<"me">) {
    const { bots, groups, botSections } = current;
    const next = { bots, groups, botSections, spaces, account };
    const isFirst = !this.hasLoaded;
    this.hasLoaded = true;
    const before = new Set(chatIds(this.shown()));
    this.change(retainEqual(this.shown(), next));
    const listed = new Set(chatIds(next));
    if ([...before].some((id) => !listed.has(id))) noteAnswered(CHAT_LEFT);
    else if (!isFirst && listed.size > before.size) noteAnswered(CHAT_CAME);
  }

  /** Keeps the lists for the next start. Most answers say what is kept already. */
  private keepOnDevice(navigation: ProcedureReply<"spaces/list">, account: ProcedureReply<"me">) {
    const selectionId = selectedSpaceId();
    const spaceId = navigation.current.id;
    // A chat of another space was opened meanwhile. These lists must not pass for those of that space.
    if (selectionId !== spaceId) return;
    const next = { ...this.shown(), spaceId };
    if (retainEqual(this.kept, next) === this.kept) return;
    this.kept = next;
    const sessionGeneration = currentSessionGeneration();
    const { userId } = account;
    const scope = { apiBase: currentApiBase(), userId, spaceId, sessionGeneration, selectionId };
    void saveInbox(scope, navigation, account);
  }

  private shown() {
    const { bots, groups, botSections, spaces, account } = this.state.get();
    return { bots, groups, botSections, spaces, account };
  }

  async refresh(): Promise<void> {
    this.change({ refreshing: true });
    await this.load();
    this.change({ refreshing: false });
  }

  /** Answers that are still on their way belong to the space that the user leaves. */
  dropRunningLoads() {
    this.dropLoad();
    this.activityLoads += 1;
  }

  private dropLoad() {
    this.loads += 1;
    this.change({ loading: false });
  }

  followActivity(follows: boolean) {
    this.followsActivity = follows;
    if (!follows) this.change({ activity: NO_ACTIVITY });
  }

  async loadActivity(): Promise<PollResult> {
    if (this.isClosed || !this.followsActivity) return undefined;
    this.activityLoads += 1;
    const own = this.activityLoads;
    const isCurrent = () => own === this.activityLoads && this.followsActivity;
    try {
      const activity = await fetchSpaceActivity();
      this.lacksActivity = false;
      if (isCurrent()) this.change({ activity: retainEqual(this.state.get().activity, activity) });
      return true;
    } catch (error) {
      this.lacksActivity = isRetryableError(error);
      return isCurrent() ? isRetryableError(error) : undefined;
    }
  }

  setUnread(kind: ChatKind, chatId: string, unread: boolean) {
    const marked = <Chat extends { id: string; unread: boolean }>(chats: readonly Chat[]) =>
      chats.map((chat) => (chat.id === chatId ? { ...chat, unread } : chat));
    this.changeLists(({ bots, groups }) =>
      kind === "bot" ? { bots: marked(bots), groups } : { bots, groups: marked(groups) },
    );
  }

  removeChat(chatId: string) {
    // An answer that is on its way may still list the chat.
    this.dropLoad();
    const isOther = ({ id }: { id: string }) => id !== chatId;
    this.changeLists(({ bots, groups }) => ({
      bots: bots.filter(isOther),
      groups: groups.filter(isOther),
    }));
  }

  /** In the current space, and wherever else the chat is listed. */
  private changeLists(change: (lists: ChatLists) => ChatLists) {
    const { bots, groups, spaces } = this.state.get();
    const next = {
      ...change({ bots, groups }),
      spaces: spaces.map((space) => ({ ...space, ...change(space) })),
    };
    this.change(retainEqual({ bots, groups, spaces }, next));
  }
}
