import { mayBeCode } from "./spokenCode";
import { clearDecision } from "./spokenDecision";

const QUESTION = "Send the newsletter no. 4 to 214 people?";

test.each([
  ...[
    "Yes",
    "Yes, please.",
    "OK, do it",
    "Sure, thank you",
    "Go ahead",
    "Sim, por favor",
    "Sim, obrigada",
  ],
  ...[
    "Sí, gracias",
    "Claro que sí",
    "Si",
    "Ja, bitte",
    "Ja, mach das",
    "Ja, graag",
    "Oké, doe maar",
  ],
  ...[
    "Да, пожалуйста",
    "Да, давай",
    "はい",
    "はいお願いします",
    "うん",
    "好的谢谢",
    "是的",
    "好的，謝謝",
    "對",
  ],
  ...["Yeah, that's fine", "Pode mandar", "Sí, está bien", "Gerne", "Ja, is goed", "Отправляй"],
  ...["もちろんです", "嗯，好的", "好，发吧"],
  ...["Please do it", "Yes, please do it", "Yes, please do that"],
  ...["Uh, yes", "Isso, pode mandar", "Äh, ja, gern", "Ja, prima", "ええと、はいはい", "ＯＫ"],
])("“%s” is a plain yes", (text) => {
  expect(clearDecision(text, QUESTION)).toBe("yes");
});

test.each([
  ...[
    "No",
    "No, thanks",
    "Nope",
    "Don't do it",
    "No, do not do it",
    "Não, obrigado",
    "Nao",
    "No, gracias",
    "Nein, danke",
  ],
  ...[
    "Nee, dank je",
    "Нет, спасибо",
    "いいえ",
    "不要",
    "不用谢谢",
    "不行",
    "don't send the newsletter",
  ],
  ...["No, don't send it", "Agora não", "No hace falta", "Bitte nicht", "Doe maar niet"],
  ...["Пока не надо", "いいえ、大丈夫です", "不用了"],
  ...["Of course not", "Claro que no", "Mach das bitte nicht", "Нет, конечно", "お願い、やめて"],
])("“%s” is a no", (text) => {
  expect(clearDecision(text, QUESTION)).toBe("no");
});

/** To others, about something else, or with a condition. */
test.each([
  ...[
    "okay turn left here",
    "yes mum I'm coming",
    "yes but only to Ana",
    "sure I know him",
    "ok wait",
  ],
  ...["ok no", "yes?", "please", "thanks", "sim a mesa é nossa", "sim mas só amanhã", "pode ser"],
  ...["sí a la derecha", "sí que no", "si quieres", "vale dame un segundo", "ja stell es da hin"],
  ...["ja gleich", "ja aber nicht heute", "ja zet maar neer", "ja zo meteen", "да я скоро приду"],
  ...[
    "да нет",
    "давай пока",
    "はい田中です",
    "はいちょっと待って",
    "ええと",
    "好的左转",
    "好像是",
    "可以吗",
  ],
  ...["是不是", "好啊你先走", "對不起", "好的我馬上到"],
  ...["está bien gracias", "gerne geschehen", "да ладно", "うん大丈夫", "没问题吧", "好了"],
  ...[
    "yes um",
    "ah sí",
    "sí prima",
    "pode isso",
    "isso é claro",
    "gerne nicht",
    "да ну",
    "もういいです",
  ],
])("“%s” is neither", (text) => {
  expect(clearDecision(text, QUESTION)).toBeNull();
});

test.each([
  ["Posso pagar 900 €?", "Pode pagar", "yes"],
  ["要付900欧元吗？", "先别付", "no"],
  ["Delete the mail?", "Send it", null],
  ["Удалить письмо?", "Отправляй", null],
  ["Delay sending the mail?", "Okay, send it", null],
  ["Shall I cancel the meeting?", "Cancel the meeting", null],
  ["要取消会议吗？", "取消", null],
  ["Shall I cancel the meeting?", "No, don't cancel", "no"],
])("after “%s”, “%s” means %s", (question, text, decision) => {
  expect(clearDecision(text, question)).toBe(decision);
});

test.each([
  ["one two three four", true],
  ["it's 4 7 1 1", true],
  ["vier sieben", true],
  ["пять шесть", true],
  ["一二三四", true],
  ["What does the weather look like", false],
  ["I have two questions", false],
  ["one moment please", false],
  ["一个问题", false],
])("“%s” may be a code: %s", (text, isCode) => {
  expect(mayBeCode(text)).toBe(isCode);
});
