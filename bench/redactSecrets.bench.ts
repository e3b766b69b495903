import { createStreamingRedactor, redactSecrets } from "@/shared/service/redactSecrets";
import { checkGrowth } from "./growth";

const secrets = ["sk-0123456789abcdef", "aaaaaaaaaaaa", "abab"];
const texts = {
  "text without secrets": "Nothing to hide in this sentence, nor in the next one. ",
  "text full of secrets": "key sk-0123456789abcdef and ababab ",
  "overlapping secrets": "a",
};

checkGrowth("Redacting secrets, at once and as a stream", texts, (text) => {
  redactSecrets(text, secrets);
  const redactor = createStreamingRedactor(secrets);
  for (let at = 0; at < text.length; at += 20) redactor.push(text.slice(at, at + 20));
  redactor.finish();
});
