/**
 * The text that is being written, with its mentions. The input reports texts and selections in no
 * fixed order, so every edit is worked out twice: at once, with what is known of the selection, and
 * again when the selection itself arrives.
 */
import type { TextRange } from "@/shared/composer/editInference";
import {
  bindComposerMention,
  type ComposerMention,
  type ComposerMentionBinding,
  composerSelectedMentions,
  resolveComposerMentionEdit,
} from "@/shared/composer/mentionBindings";
import { type ComposerMentionQuery, composerMentionQuery } from "@/shared/composer/mentionOptions";
import type { ComposerDraft } from "./composerDrafts";

const REMEMBERED_SELECTIONS = 4;

export interface ComposerState {
  text: string;
  bindings: ComposerMentionBinding[];
  /** Imposed on the input. Without one the input keeps its own. */
  forcedSelection: TextRange | undefined;
  mentionQuery: ComposerMentionQuery | undefined;
  /** What follows a "/" at the very beginning. */
  slashQuery: string | undefined;
}

interface PendingEdit {
  before: string;
  after: string;
  bindings: ComposerMentionBinding[];
  selections: TextRange[];
}

const caretAt = (place: number): TextRange => ({ start: place, end: place });

export class ComposerText {
  state: ComposerState;
  private selection: TextRange;
  private history: TextRange[] = [];
  private pendingEdit: PendingEdit | undefined;
  /** Where a picked mention has put the caret. The picker stays closed there. */
  private completionCaret: number | undefined;

  constructor(
    { text, bindings }: ComposerDraft,
    private readonly knownMentions: () => readonly ComposerMention[],
    private readonly hasSkill: () => boolean,
  ) {
    this.selection = caretAt(text.length);
    const closed = { forcedSelection: undefined, mentionQuery: undefined, slashQuery: undefined };
    this.state = { text, bindings, ...closed };
  }

  changeText(reported: string) {
    const before = this.state.text;
    const { bindings } = this.state;
    const selections = [this.selection, ...[...this.history].reverse()];
    this.pendingEdit = { before, after: reported, bindings, selections };
    this.history = [];
    const hints = { before: selections, after: this.selection };
    const resolved = resolveComposerMentionEdit(before, reported, bindings, hints);
    const caret = resolved.caret ?? resolved.text.length - commonEnd(before, reported);
    this.completionCaret = undefined;
    if (resolved.caret !== undefined) this.selection = caretAt(caret);
    this.adopt(resolved, caretAt(caret), resolved.caret !== undefined);
  }

  changeSelection(reported: TextRange) {
    if (this.correctEdit(reported)) return;
    this.history = [...this.history, reported].slice(-REMEMBERED_SELECTIONS);
    this.selection = reported;
    this.state = { ...this.state, forcedSelection: undefined };
    if (reported.start === reported.end && reported.start === this.completionCaret) return;
    this.completionCaret = undefined;
    this.state = { ...this.state, mentionQuery: this.queryAt(reported) };
  }

  /** Works the last edit out again, now that its selection is known. True when that changed it. */
  private correctEdit(after: TextRange): boolean {
    const edit = this.pendingEdit;
    this.pendingEdit = undefined;
    if (!edit) return false;
    const hints = { before: edit.selections, after };
    const resolved = resolveComposerMentionEdit(edit.before, edit.after, edit.bindings, hints);
    const isCorrected = resolved.caret !== undefined || resolved.text !== this.state.text;
    this.completionCaret = undefined;
    if (!isCorrected) {
      this.state = { ...this.state, bindings: resolved.bindings };
      return false;
    }
    this.selection = resolved.caret === undefined ? after : caretAt(resolved.caret);
    this.history = [this.selection];
    this.adopt(resolved, this.selection, true);
    return true;
  }

  private adopt({ text, bindings }: ComposerDraft, selection: TextRange, isForced: boolean) {
    this.state = { ...this.state, text, bindings };
    this.state = {
      ...this.state,
      forcedSelection: isForced ? selection : undefined,
      mentionQuery: this.queryAt(selection),
      slashQuery: this.hasSkill() ? undefined : /^\/(.*)$/.exec(text)?.[1],
    };
  }

  private queryAt({ start, end }: TextRange): ComposerMentionQuery | undefined {
    const { text, bindings } = this.state;
    const known = [...this.knownMentions(), ...composerSelectedMentions(bindings)];
    return composerMentionQuery(text, start, end, known, bindings);
  }

  pickMention(mention: ComposerMention) {
    const { text, bindings, mentionQuery } = this.state;
    if (!mentionQuery) return;
    const { caret, ...bound } = bindComposerMention(text, mentionQuery, mention, bindings);
    this.place(caret);
    this.completionCaret = caret;
    const forcedSelection = caretAt(caret);
    this.state = { ...this.state, ...bound, forcedSelection, mentionQuery: undefined };
  }

  clear() {
    this.place(0);
    this.completionCaret = undefined;
    this.state = {
      text: "",
      bindings: [],
      forcedSelection: caretAt(0),
      mentionQuery: undefined,
      slashQuery: undefined,
    };
  }

  /** Puts text from elsewhere below what is there. */
  insert(text: string) {
    const before = this.state.text;
    this.state = { ...this.state, text: before ? `${before}\n${text}` : text };
  }

  private place(caret: number) {
    this.pendingEdit = undefined;
    this.selection = caretAt(caret);
    this.history = [this.selection];
  }
}

/** How many characters at the end an edit has left alone. */
function commonEnd(before: string, after: string): number {
  const shorter = Math.min(before.length, after.length);
  let start = 0;
  while (start < shorter && before[start] === after[start]) start += 1;
  let end = 0;
  while (end < shorter - start && before.at(-1 - end) === after.at(-1 - end)) end += 1;
  return end;
}
