/** Letters that the server would send. They are printed, and kept for tests to read. */

interface Letter {
  to: string;
  code: string;
}

const letters: Letter[] = [];

export function sendCode(to: string, code: string) {
  letters.push({ to: to.toLowerCase(), code });
  console.log(`Mail to ${to}: your code is ${code}`);
}

export function lastCodeFor(to: string): string | undefined {
  return letters.findLast((letter) => letter.to === to.toLowerCase())?.code;
}
