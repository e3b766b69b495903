/**
 * React Native's AbortController forgets why it was aborted, and with it whether a request ran out
 * of time or the user left. This makes it keep the reason, as the standard has it.
 */
export function keepAbortReasons(Controller: typeof AbortController): void {
  const probe = new Controller();
  probe.abort("kept");
  if (probe.signal.reason === "kept") return;

  const { abort } = Controller.prototype;
  Controller.prototype.abort = function (reason: unknown = abandoned()) {
    // Before the event: listeners read the reason.
    if (!this.signal.aborted) Object.defineProperty(this.signal, "reason", { value: reason });
    abort.call(this);
  };
}

const abandoned = () => new DOMException("This operation was aborted", "AbortError");
