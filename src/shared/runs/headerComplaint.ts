/**
 * An HTTP client that refuses a header quotes its whole value, "Bearer" and the key included.
 * Such a text is stored with the run and shown to people, so the value is taken out first.
 */

const OPENING = 'Headers.append: "';
const CLOSING = '" is an invalid header value.';
const REDACTED = "[redacted]";

export function withoutHeaderValues(text: string): string {
  const [before = "", ...complaints] = text.split(OPENING);
  return complaints.reduce((kept, complaint) => {
    const end = complaint.lastIndexOf(CLOSING);
    // A text that was cut to a length may have lost the end of its complaint.
    return kept + OPENING + REDACTED + (end < 0 ? "" : complaint.slice(end));
  }, before);
}

const BYTE_STRING_COMPLAINT =
  /^Cannot convert argument to a ByteString because the character at index \d+ has a value of \d+ which is greater than 255\.$/;

/** Whether a key holds characters that no header can carry. Expects a text without its value. */
export function isHeaderComplaint(text: string): boolean {
  const complaint = text.replace(/^TypeError: /, "");
  const quoted = OPENING + REDACTED;
  return (
    complaint === quoted + CLOSING || complaint === quoted || BYTE_STRING_COMPLAINT.test(complaint)
  );
}
