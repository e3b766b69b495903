/** One phone, one person and one row of steps, by chance or as they were written down. */
import { signUpPerson } from "../../../server/dev/signUpPerson";
import { Chance } from "./chance";
import { type Finding, Findings } from "./findings";
import { Monkey } from "./monkey";
import { OpenPhone } from "./openPhone";
import { Rules } from "./rules";
import { type Step, wordsOf } from "./steps";
import { Truth } from "./truth";
import { Whim } from "./whim";

interface Play {
  server: string;
  seed: number;
  /** What is done, instead of what chance gives. */
  given?: Step[] | undefined;
  count: number;
  /** After so many steps everything comes to rest, and is compared with the server. */
  rest: number;
  /** Does little else than write. */
  isWriter?: boolean;
  /** Presses everything twice. */
  isTrembling?: boolean;
  onStep?: (at: number, step: Step, screen: string, isDone: boolean) => void;
  onFound?: (found: Finding) => void;
  /** Ends with the first finding for which this is true. */
  until?: (found: Finding) => boolean;
}

export async function play(options: Play): Promise<Finding[]> {
  const { server, given, count, rest, onStep, onFound = () => {}, until = () => false } = options;
  const account = await signUpPerson(server);
  const truth = new Truth(server, account);
  await truth.signIn();
  await truth.refresh();
  const monkey = new Monkey(new OpenPhone(server, account), truth);
  const whim = new Whim(monkey, new Chance(options.seed));
  if (options.isTrembling) whim.trembling = 1;
  const findings = new Findings(onFound);
  const rules = new Rules(monkey, findings);
  const next = () => (options.isWriter ? whim.nextOfWriter() : whim.next());
  monkey.start();
  await monkey.phone.wait(500);
  for (; monkey.step < count && !findings.all.some(until); monkey.step += 1) {
    const step = given ? given[monkey.step] : next();
    if (!step) break;
    const screen = monkey.phone.top;
    const isDone = await monkey.do(step).catch((error) => {
      findings.report("step", `${wordsOf(step)}: ${error?.message ?? error}`);
      return false;
    });
    onStep?.(monkey.step, step, screen, isDone);
    rules.afterStep(step);
    if ((monkey.step + 1) % rest === 0) await rules.atRest();
  }
  if (!findings.all.some(until)) await rules.atRest();
  monkey.phone.end();
  return findings.all;
}
