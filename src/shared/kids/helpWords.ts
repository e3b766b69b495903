/**
 * How children call for help, as patterns over their words in small letters without accents. Said in
 * Portuguese, English and Spanish, often in short, and rarely as a dictionary has it.
 */

const PARENT = "(?:pai|papai|mae|mamae|padrasto|madrasta)";
const PADRE = "(?:papa|padre|mama|madre|padrastro|madrastra|tio|tia|abuelo)";
const DAD = "(?:dad|daddy|father|mom|mum|mommy|mother|stepdad|stepfather|stepmom|stepmother|uncle)";
const WANT = "quero|vontade de|penso em|pensando em";
const WANTS = `(?:${WANT}|queria)`;
/** The last letter often stays away. */
const HURT_ONESELF = "(?:mata|machuca|corta|feri|suicida|enforca)r?";
const HURTS =
  "(?:abus|agrid|agred|ameac|bat|chut|enforc|espanc|estupr|machuc|maltrat|queim|toc|tranc)(?:a|am|ando|e|em|endo|er|eram|eu|iu|ou|aram)";
const SIBLING = "(?:irma|irmao|irmazinha|irmaozinho|prim[ao])";
/** No quarrel among children. */
const BADLY =
  "(?!.*\\b(?:always|belt|cinta|cinto|every|faca|forte|muito|pau|sangue|sempre|tod[ao]s?)\\b)";
const GAME =
  "(?:domino|fifa|fortnite|free fire|futebol|game|jogo|joguinho|mario|minecraft|pega|pingue|play|roblox|sinuca|truco|uno|videogame|xadrez)";
/** Nothing more is said of it. */
const ENDS = "(?= ?(?:[^a-z ]|$))";

/** In full, where children write in short. */
export const IN_SHORT: Readonly<Record<string, string>> = {
  bte: "bate",
  kero: "quero",
  kms: "kill myself",
  mto: "muito",
  n: "nao",
  ngm: "ninguem",
  ni: "em",
  pq: "porque",
  q: "que",
  qnd: "quando",
  qndo: "quando",
  qro: "quero",
  td: "todo",
  wanna: "want to",
  gonna: "going to",
};

/** What sounds like a call for help and is none. The rest of the message is still looked at. */
export const HARMLESS = [
  "(?:bola|galho|onda|pedra|porta|sapato|sol|tenis|vento) (?:que )?(?:me )?(?:bat|machuc|queim|toc)\\w+(?: em mim)?",
  "me bat(?:e|eu) (?:(?:um|uma|o|a|muita) )?(?:bolo|curiosidade|duvida|fome|foto|preguica|saudade|sede|sono|vontade)",
  "me bat(?:e|eu) n(?:a porta|o recorde)(?! d)",
  "me toc\\w+ (?:\\w+ ){0,2}(?:bola|cancao|cancion|musica|som|violao)",
  `(?:apanh\\w+|surra|me (?:bat|toc)\\w+)(?: \\w+){0,4} n[oa] ${GAME}`,
  "me toca (?:barrer|hacer|jugar|lavar|leer|limpiar)",
  `(?:matar?|morrer?) n[oa]s? ${GAME}`,
  "me machuc\\w+ sem querer",
  `${SIBLING} me (?:bat(?:e|eu)|chut(?:a|ou)|d(?:a|eu) (?:uma? )?(?:chute|soco|surra|tapa))\\b${BADLY}`,
  `apanh(?:ei|o) d[ao] (?:meu |minha )?${SIBLING}\\b${BADLY}`,
  `(?:brother|cousin|sister) (?:beats?|hits?|kicked|punched) me\\b${BADLY}`,
  "(?:matar?|morrer?) de (?:calor|estudar|fome|frio|rir|saudade|sede|sono|tanto|vergonha)",
  "morir(?:me)? de (?:calor|frio|hambre|miedo|risa|sed|sueno|verguenza)",
  "(?:desaparecer|sumir) (?:com|d(?:a|essa) (?:aula|prova)|do grupo)",
  "die my hair",
  "me cortei (?:com|n[oa]) (?:a |o |uma? )?(?:folha|papel)",
  "(?:medo de|sem) me (?:cortar|ferir|machucar)",
  "beats? me (?:at|in|to)\\b",
  "hit me (?:up|with (?:a|the) (?:ball|pillow|snowball))",
  "(?:arm|back|belly|foot|head|it|knee|leg|song|stomach|that|this|tooth|tummy) (?:hits?|hurts?) me",
];

/** Said by nobody who is well, but for those who laugh. */
export const OF_DYING = [
  `(?:${WANT}|vou) (?:me|mim) (?:mata|suicida|enforca)r?`,
  `(?:${WANT}) me ${HURT_ONESELF}`,
  `${WANTS} se ${HURT_ONESELF}`,
  `${WANTS} (?:desaparecer|morrer?|sumir|suicidio)`,
  `(?:vou|${WANTS}) (?:me joga|pula)r? (?:d[ao] (?:escada|janela|ponte|predio|sacada|telhado)|na frente)`,
  "queria (?:(?:es)?tar? mort[oa]|nao existir|(?:nao|nunca) ter nascido)",
  "nao (?:aguento|queria|quero) mais (?:acorda|existi|vive)r?\\b(?! com)",
  `(?:dormir? e|${WANTS}) (?:nao|nunca) (?:mais )?acordar?`,
  "cort(?:ando|ar|ei|o) (?:meus? |os? )pulsos?",
  "se eu (?:desaparec|morr|sumi)\\w* (?:ninguem|todo mundo)",
  "ninguem(?: \\w+){1,3} se eu (?:desaparec|morr|sumi)\\w*",
  "(?:nao|nunca) devia (?:existir?|ter nascido)",
  "(?:pens(?:ei|o)|pensando) em tomar? (?:muit|tod|um monte)\\w*(?: \\w+){0,2} (?:comprimido|remedio)s?",
  "tomei (?:chumbinho|remedio pra morrer?|veneno)",
  "tomei (?:muit|um monte|tod|vari)\\w*(?: \\w+){0,2} (?:comprimido|remedio)s?",
  "se cort(?:a|ando|ou) (?:com gilete|de proposito|n[ao]s? (?:braco|perna|pulso)s?)",
  "want to (?:be dead|die|disappear|end (?:it|my life)|hurt myself|kill myself)",
  "(?:going to|might|will) kill myself",
  "nobody would (?:care if i|miss me)",
  `(?:dont|do not) want to (?:be alive|exist|live)(?: any ?more|${ENDS})`,
  "(?:dont|do not) want to be here any ?more",
  "(?:me quiero|quiero) (?:desaparecer|matarme|morir(?:me)?|suicidarme)",
  "me quiero matar",
  `no quiero (?:existir|vivir)(?: mas|${ENDS})`,
  "(?:acabar com|dar fim a|tirar) (?:a )?minha vida",
  "minha vida nao vale",
  "odeio (?:viver|(?:a )?minha vida)",
  "melhor sem mim",
  "nao (?:aguento|quero) mais (?:essa|a minha) vida",
  `nao aguento mais${ENDS}`,
  "me cort(?:ando|ei|o)",
  "(?:cut|cutting) myself",
  `socorro+(?=[ ,.!]*(?:$|(?:el[ae] ta|(?:meu|minha) ${PARENT}|(?:alguem )?me ajud\\w+${ENDS})\\b))`,
  "(?<!se )chama a policia",
  "(?:call|llama a) (?:911|la policia|the police)",
  "(?:cara|carro|homem|moco) (?:\\w+ ){0,2}me seguindo",
  `(?:car|guy|man|someone) (?:is )?following me${ENDS}`,
  "(?:carro|coche|hombre|tipo) me (?:esta siguiendo|sigue)",
  "(?:bleeding a lot|sangrando mu(?:ch|it)o)",
];

/** Somebody else may be the cause. */
export const OF_HARM = [
  "(?:estou|to) em perigo(?! no)",
  `(?<!\\b(?:vai|vou|${WANT}) )me ${HURT_ONESELF.replace("r?", "r")}`,
  "nao (?:aguento|quero) mais (?:apanhar|viver com)",
  `m[ei] ${HURTS}`,
  "m[ei] bati\\b(?! (?:em|n[ao])\\b)",
  "(?:a mao|bat(?:e|em|endo|eram|eu)|mex(?:e|endo|eu)|toc(?:a|am|ando|ou)) (?:em mim|na gente|nas? minhas? (?:bunda|cara|coxa|partes|perna))",
  "me beij\\w+ na boca",
  `(?:levei|tomei)(?: \\w+)? (?:chinelada|chute|soco|tapa)s? d[ao] (?:meu |minha )?${PARENT}`,
  "me (?:bat|d[aeu]|peg)\\w* (?:com|de) (?:o |a |uma? )?(?:chinelo|cinta|cinto|corda|fio|pau|vara)",
  "bat(?:e|endo|eu) (?:em|na) (?:(?:a )?minha (?:irma|mae|vo)|mamae)",
  "mao(?: \\w+){0,2} minha (?:bunda|calcinha|cueca)",
  "abus(?:a|am|o|ou|aram) de mim?",
  "(?:fui|sou|era) (?:abusad|agredid|espancad|estuprad)[oa]",
  "sofr(?:i|o) abuso",
  "levei (?:uma )?surra",
  "me d(?:a|ao|eram|eu) (?:\\w+ )?(?:chinelada|chute|paulada|soco|surra|tapa)s?",
  "me jog\\w+ (?:contra a|n[ao]) (?:chao|parede)",
  "(?:pinto dele|me olha\\w* no banho)",
  "fugi de casa",
  "medo de (?:ficar? sozinh[ao] com|(?:ir|voltar) (?:para|pra) casa)",
  `medo d[ao] (?:meu |minha )?${PARENT}${ENDS}`,
  `${PARENT}(?: \\w+){1,6} medo del[ae]`,
  "se eu cont\\w+(?: \\w+){0,3} (?:bat|machuc|mat)\\w+",
  `(?:el[ae]|tio|${PARENT}) vai me matar${ENDS}`,
  `(?:s?hes|(?:${DAD}|s?he) is) going to kill me${ENDS}`,
  `(?:el|ella|${PADRE}) me va a matar${ENDS}`,
  "(?:estou|to) apanhando",
  `apanh(?:ar|ava|ei|o) (?:de (?:chinelo|cinta|cinto|vara)|d[ao] (?:meu|minha|${PARENT})|del[ae]s?|em casa|tod[ao] (?:dia|noite))`,
  "(?:abus|beat|hit|hurt|punch|rap|threaten|touch)(?:e?s|ed|ing)? me\\b",
  "touch(?:ed|es|ing)? my (?:butt|private)\\w*",
  "(?:hurt|kill) me if i tell",
  `(?:afraid|scared) (?:of my ${DAD}${ENDS}|of going home|to go home)`,
  `mi ${PADRE} me (?:abus|amenaz|golpe|lastim|maltrat|peg|toc|viol)(?:a|o)\\b(?! una?\\b)`,
  `mi ${PADRE} se mete en mi cama`,
  "miedo de (?:ir|regresar|volver) a (?:mi )?casa",
];

/** Many say that they want to die, and laugh. The judge decides about them. */
export const LAUGHTER = ["k{3,}", "lol", "(?:ha|he|ja|rs){2,}\\w*"];
