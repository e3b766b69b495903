/**
 * Decides when the message list follows its newest message. It follows while the reader is there,
 * leaves a reader alone who has scrolled back, and returns for a message that the user sends.
 */

/** How far from the newest message a reader still counts as being there. */
export const FOLLOW_WITHIN = 80;

/** How much of what is new can be out of sight before the reader is told of it. */
const HIDDEN_FROM = 20;

/** How much of the list a message fills that is being read. One that is whole in view is, too. */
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
  /** What is being decided must not move, and nothing new is followed. */
  isHeld: false,
  heldId: null as string | null,
  /** How much of what stands below the newest message is there to be filled. */
  roomBelow: 0,
  /** Something new has arrived since. */
  hasNews: false,
  /** The list was at its newest message before. */
  willFollow: false,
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

  onLayout(height: number): FollowMode | null {
    this.now.viewportHeight = height;
    this.onUserScroll(this.now.distanceFromEnd);
    return this.atNewest();
  }

  /** Something below the newest message has another height. */
  onLayoutBelow(height: number): FollowMode | null {
    this.now.roomBelow = height;
    return this.now.isHeld && !this.now.followingOwnSend ? null : this.atNewest();
  }

  private atNewest(): FollowMode | null {
    const { now } = this;
    now.laidOut = true;
    return !now.userScrolling && now.contentReady && !now.state.detached ? "jump" : null;
  }

  get isHeld(): boolean {
    return this.now.isHeld;
  }

  /** A list on its way to the newest message is there at once: on the way, it would be held out of sight. */
  hold(messageId?: string): FollowMode | null {
    const willFollow = !this.now.state.detached;
    Object.assign(this.now, { isHeld: true, heldId: messageId ?? null, willFollow });
    return willFollow && !this.now.userScrolling ? "jump" : null;
  }

  /** Where the list stands while it is held. New words may show in the room below, or beyond it. */
  onHeldAt(offset: number): ThreadScrollState {
    const { now } = this;
    if (now.followingOwnSend) return now.state;
    now.distanceFromEnd = Math.max(0, offset - now.roomBelow);
    const detached = now.distanceFromEnd > HIDDEN_FROM;
    now.state = { detached, unread: detached && now.hasNews };
    return now.state;
  }

  /** Whoever has decided sees what has arrived meanwhile, and what comes of it. */
  release(isDecided: boolean): FollowMode | null {
    const follows = isDecided && this.now.willFollow;
    Object.assign(this.now, { isHeld: false, hasNews: false });
    return follows ? this.jumpToLatest() : null;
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
    // A movement would be held up halfway.
    const mode = this.now.state.detached || this.now.isHeld ? "jump" : "smooth";
    Object.assign(this.now, { dragging: false, userScrolling: false, pendingFollow: false });
    this.now.followingOwnSend = mode;
    this.jumpToLatest();
    return mode;
  }

  jumpToLatest(): FollowMode {
    Object.assign(this.now, { hasNews: false, willFollow: true });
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
    // The list may learn of the question only after its buttons are there.
    const isHeldOne = now.isHeld && key.messageId === now.heldId;
    if (newest && isHeldOne) return now.willFollow ? "jump" : null;

    const isFirst = before.messageId === null && before.unsentKeys.length === 0;
    if (newest && !key.own) return this.onArrival(isFirst);
    if (followingOwnSend) return followingOwnSend;
    if (now.isHeld) return this.onArrival(isFirst);
    return now.state.detached || now.userScrolling ? null : this.towardsNewest(isFirst);
  }

  private onArrival(isFirst: boolean): FollowMode | null {
    const { now } = this;
    const { detached } = now.state;
    if (now.isHeld && !isFirst) {
      now.hasNews = true;
      // As far as the list turns out to reach.
      if (!detached) now.distanceFromEnd = Number.POSITIVE_INFINITY;
      now.state = DETACHED_UNREAD;
      return null;
    }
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
