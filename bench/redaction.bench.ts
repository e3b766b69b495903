import { redactSensitiveText } from "@/client/monitoring/redaction";
import { checkGrowth } from "./growth";

const texts = {
  "the stack of an error": "TypeError: x is not a function at send (/home/ada/app/send.js:10:7) ",
  "a name without an end": '"token',
  "secrets in JSON": '{"access_token":"abc\\"def","id":1},',
  "half an address": "ada.b+c@example.",
  "half a signed token": "eyJhbGciOiJ-eyJ",
  "names without a value": "password token_secret ",
};

checkGrowth("Redacting what monitoring reports", texts, redactSensitiveText);
