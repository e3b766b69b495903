/**
 * Holds on to the message that the user jumped to, so that it stays at its place under the header
 * while rows above it are still finding their heights.
 */
export class ThreadJumpAnchor {
  private targetId: string | null = null;
  private layoutY: number | null = null;

  get holds(): boolean {
    return this.targetId !== null;
  }

  begin(messageId: string | null) {
    this.targetId = messageId;
    this.layoutY = null;
  }

  release() {
    this.begin(null);
  }

  /** The offset that puts the message `clearance` below the top, once its row has a place. */
  align(clearance: number): number | null {
    if (this.targetId === null || this.layoutY === null) return null;
    return Math.max(0, this.layoutY - clearance);
  }

  onMessageLayout(messageId: string, y: number, index: number, clearance: number): number | null {
    if (this.targetId !== messageId) return null;
    // Only the first row can stand at the top: another one that says so has no place yet.
    if (y > 0 || index === 0) this.layoutY = y;
    return this.align(clearance);
  }

  /** Until the row has its place, a page of messages around it would push it away. */
  get blocksPaging(): boolean {
    return this.targetId !== null && this.layoutY === null;
  }
}
