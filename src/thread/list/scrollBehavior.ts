/**
 * Decides when the message list follows its newest message. It follows while the reader is there,
 * leaves a reader alone who has scrolled back, and returns for a message that the user sends.
 */

/** How far from the newest message a reader still counts as being there. */
export const FOLLOW_WITHIN = 80;

/** A message counts as being read that fills so much of the list, or is whole in view. */
export const READ_FROM_PERCENT = 40;

export interface ThreadScrollState {
  /** The reader has scrolled back. */
  detached: boolean;
  /** Something new has arrived meanwhile. */
  unread: boolean;
}

/** Where the list should go: to its newest end at once, there with a movement, or nowhere. */
export type FollowMode = "jump" | "smooth";

/** What stands at the newest end. A change of it is a reason to follow. */
export interface LatestRowKey {
  messageId: string | null;
  unsentKeys: readonly string[];
  /** Whether the user wrote that message. */
  own: boolean;
}

export const latestThreadRowKey = (
  messageId: string | null,
  unsentKeys: readonly string[] = [],
  own = false,
): LatestRowKey => ({ messageId, unsentKeys, own });

const ATTACHED: ThreadScrollState = { detached: false, unread: false };
const DETACHED_UNREAD: ThreadScrollState = { detached: true, unread: true };

const initialSituation = () => ({
  laidOut: false,
  contentReady: false,
  viewportHeight: null as number | null,
  contentHeight: null as number | null,
  distanceFromEnd: 0,
  dragging: false,
  /** A drag, or the movement that it left behind. */
  userScrolling: false,
  /** Something new arrived while the user was scrolling. */
  pendingFollow: false,
  latestRowKey: null as LatestRowKey | null,
  /** The user has sent a message, and the list follows until it has arrived. */
  followingOwnSend: null as FollowMode | null,
  state: ATTACHED,
});

export class ThreadScrollBehavior {
  private readonly now = initialSituation();

  get state(): ThreadScrollState {
    return this.now.state;
  }

  get isTrackingUserScroll(): boolean {
    return this.now.userScrolling;
  }

  /** Called without a height when something below the newest message has changed its own. */
  onLayout(height?: number): FollowMode | null {
    const { now } = this;
    now.laidOut = true;
    if (height !== undefined) {
      now.viewportHeight = height;
      this.onUserScroll(now.distanceFromEnd);
    }
    return !now.userScrolling && now.contentReady && !now.state.detached ? "jump" : null;
  }

  onContentSizeChanged(height: number): ThreadScrollState {
    this.now.contentHeight = height;
    return this.onUserScroll(this.now.distanceFromEnd);
  }

  onUserScroll(distance: number): ThreadScrollState {
    const { now } = this;
    if (now.followingOwnSend) return now.state;
    now.distanceFromEnd = Math.min(Math.max(0, distance), this.largestDistance());
    const detached = now.distanceFromEnd > FOLLOW_WITHIN;
    now.state = { detached, unread: detached && (now.state.unread || now.pendingFollow) };
    return now.state;
  }

  private largestDistance(): number {
    const { contentHeight, viewportHeight } = this.now;
    if (contentHeight === null || viewportHeight === null) return Number.POSITIVE_INFINITY;
    return Math.max(0, contentHeight - viewportHeight);
  }

  onUserDragStart() {
    Object.assign(this.now, { followingOwnSend: null, dragging: true, userScrolling: true });
  }

  onUserDragEnd() {
    this.now.dragging = false;
  }

  onUserMomentumEnd(): FollowMode | null {
    const { now } = this;
    if (now.dragging) return null;
    now.userScrolling = false;
    if (now.followingOwnSend) return now.followingOwnSend;
    const follows = now.pendingFollow && !now.state.detached;
    now.pendingFollow = false;
    return follows ? this.jumpToLatest() : null;
  }

  onProgrammaticScroll() {
    this.now.pendingFollow = false;
    this.now.userScrolling = this.now.dragging;
  }

  onOwnSend(): FollowMode {
    const mode = this.now.state.detached ? "jump" : "smooth";
    Object.assign(this.now, { dragging: false, userScrolling: false, pendingFollow: false });
    this.now.followingOwnSend = mode;
    this.jumpToLatest();
    return mode;
  }

  jumpToLatest(): FollowMode {
    this.now.distanceFromEnd = 0;
    this.now.state = ATTACHED;
    return "smooth";
  }

  /** `heldBack`: the newest messages are not in the list. */
  onContentChanged(heldBack: boolean, key: LatestRowKey): FollowMode | null {
    if (heldBack) return null;
    const { now } = this;
    const { latestRowKey: previous, followingOwnSend } = now;
    now.contentReady = true;
    now.latestRowKey = key;

    const before = previous ?? latestThreadRowKey(null);
    const newest = key.messageId !== before.messageId;
    const queued = key.unsentKeys.some((nonce) => !before.unsentKeys.includes(nonce));
    const settled = before.unsentKeys.some((nonce) => !key.unsentKeys.includes(nonce));
    if ((newest && key.own) || settled) now.followingOwnSend = null;
    if (!newest && !queued) return null;

    const isFirst = before.messageId === null && before.unsentKeys.length === 0;
    if (newest && !key.own) return this.onArrival(isFirst);
    if (followingOwnSend) return followingOwnSend;
    return now.state.detached || now.userScrolling ? null : this.towardsNewest(isFirst);
  }

  private onArrival(isFirst: boolean): FollowMode | null {
    const { now } = this;
    const { detached } = now.state;
    if (now.userScrolling) now.pendingFollow = true;
    else if (isFirst || !detached) return this.towardsNewest(isFirst);
    if (detached) now.state = DETACHED_UNREAD;
    return null;
  }

  /** The first messages are simply there. Before the list has a height, it can't move. */
  private towardsNewest(isFirst: boolean): FollowMode | null {
    if (!isFirst) return "smooth";
    return this.now.laidOut ? "jump" : null;
  }
}
