import { type Step, wordsOf } from "./steps";

export interface Finding {
  rule: string;
  what: string;
  step: number;
  /** What was done before, each with the screen on which it ended. */
  last: string[];
}

const REMEMBERED = 25;

/** What is wrong, each thing once. */
export class Findings {
  readonly all: Finding[] = [];
  private readonly last: string[] = [];
  private readonly reported = new Set<string>();
  private step = 0;

  constructor(private readonly tell: (found: Finding) => void) {}

  follow(at: number, step: Step, screen: string) {
    this.step = at;
    this.last.push(`${screen}: ${wordsOf(step)}`);
    if (this.last.length > REMEMBERED) this.last.shift();
  }

  report(rule: string, what: string) {
    const key = `${rule} ${what.replace(/[a-z]\d+x|\d+/g, "#").slice(0, 150)}`;
    if (this.reported.has(key)) return;
    this.reported.add(key);
    const found = { rule, what, step: this.step, last: [...this.last] };
    this.all.push(found);
    this.tell(found);
  }
}
