export interface Timer {
  run: () => void;
  at: number;
  ringing?: NodeJS.Timeout;
}

/**
 * Time on the phone, in milliseconds. It can pass quickly, but not while the server works on an answer:
 * the app gives that no less time on a busy machine.
 */
export class PhoneTime {
  private readonly timers = new Set<Timer>();
  private readonly begin = Date.now();
  private chosen = 1;
  /** Since when time passes as it does now: here and for everybody. */
  private since = { pace: 1, here: 0, real: this.begin };
  /** How many answers the server works on. */
  private awaited = 0;

  get passed(): number {
    const { pace, here, real } = this.since;
    return here + (Date.now() - real) * pace;
  }

  /** How much more has passed than for everybody. */
  get lead(): number {
    return this.passed - (Date.now() - this.begin);
  }

  get pace(): number {
    return this.chosen;
  }

  set pace(pace: number) {
    this.chosen = pace;
    this.adapt();
  }

  async whileServerWorks<Answer>(answer: Promise<Answer>): Promise<Answer> {
    this.awaited += 1;
    this.adapt();
    return answer.finally(() => {
      this.awaited -= 1;
      this.adapt();
    });
  }

  private adapt() {
    const pace = this.awaited > 0 ? 1 : this.chosen;
    if (pace === this.since.pace) return;
    this.since = { pace, here: this.passed, real: Date.now() };
    for (const timer of this.timers) {
      clearTimeout(timer.ringing);
      this.wind(timer);
    }
  }

  later(run: () => void, delay: number): Timer {
    const timer: Timer = { run, at: this.passed + delay };
    this.timers.add(timer);
    this.wind(timer);
    return timer;
  }

  private wind(timer: Timer) {
    const ring = () => {
      this.timers.delete(timer);
      timer.run();
    };
    timer.ringing = setTimeout(ring, Math.max(0, timer.at - this.passed) / this.since.pace);
  }

  cancel(timer: Timer) {
    clearTimeout(timer.ringing);
    this.timers.delete(timer);
  }

  cancelAll() {
    for (const timer of [...this.timers]) this.cancel(timer);
  }
}
