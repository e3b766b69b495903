/**
 * Every text of kids mode, for parents and for children. Kids mode speaks Brazilian Portuguese only,
 * whatever the language of the app.
 */
import type { TutorSubject } from "@/contract/kids/kidsValues";
import type { ProcedureReply } from "@/contract/procedures/types";

export const kidsCopy = {
  bandLabel: {
    "6-9": "6 a 9 anos",
    "10-12": "10 a 12 anos",
    "13-15": "13 a 15 anos",
    "16-17": "16 a 17 anos",
  },
  entry: {
    section: "Crianças",
    emptyTitle: "Crie um perfil para o seu filho",
    emptyBody: "Ele usa o Tuvi com regras que você escolhe.",
    add: "Adicionar criança",
    newAlerts: (count: number) => (count === 1 ? "1 alerta novo" : `${count} alertas novos`),
    noTimeZone:
      "Sua conta está sem fuso horário. Sem ele, o Tuvi não sabe quando é dia e não responde às crianças.",
    otherTimeZone:
      "O horário de descanso e o tempo por dia seguem o fuso horário da sua conta, diferente do deste aparelho.",
    adoptTimeZone: "Usar o deste aparelho",
  },
  add: {
    title: "Nova criança",
    name: "Nome da criança",
    birthYear: "Ano de nascimento",
    avatar: "Avatar",
    color: "Cor",
    pinTitle: "Crie o PIN da família",
    pinBody: "Use 6 números para a criança trocar de perfil neste aparelho.",
    pinAgain: "Repita o PIN",
    pinMismatch: "Os PINs não são iguais.",
    consentTitle: "Para onde vão as conversas",
    consentBody:
      "As conversas do seu filho passam por um provedor de IA, sempre com a camada de segurança do Tuvi.",
    deepseek: "Permitir o processamento adicional de IA",
    deepseekHelp:
      "Os chats do seu filho também passariam por provedores de infraestrutura de IA contratados pela Kestal, via Kestal Inference, fora do Brasil. Desligado, ficam só no provedor padrão do Tuvi.",
    attest: "Sou o responsável por esta criança e tenho 18 anos ou mais.",
    create: "Criar perfil",
    cancel: "Cancelar",
  },
  dash: {
    openAs: (name: string) => `Entrar como ${name}`,
    tabs: {
      activity: "Atividade",
      controls: "Controles",
      alerts: "Alertas",
      reports: "Relatórios",
    },
    summaryNote: "Você vê resumos e alertas de segurança. A conversa completa fica com a criança.",
    noChats: "Ainda não há conversas.",
    noAlerts: "Nenhum alerta. Tudo certo por aqui.",
    markRead: "Marcar como lido",
    noReport: "O primeiro relatório chega no próximo domingo.",
    reportTitle: (date: string) => `Semana de ${date}`,
    delete: "Excluir perfil",
    clearChats: "Apagar conversas",
    clearChatsTitle: (name: string) => `Apagar as conversas de ${name}?`,
    clearChatsBody:
      "Somem as mensagens e as memórias da Tuvi. O perfil, os relatórios e os alertas ficam.",
    deleteReport: "Apagar relatório",
    deleteReportTitle: "Apagar este relatório?",
    deleteReportBody: "Ele não será enviado de novo por e-mail. Não dá para desfazer.",
    deleteAlert: "Apagar",
    deleteAlertTitle: "Apagar este alerta?",
    deleteAlertBody: "O alerta some do painel. Não dá para desfazer.",
  },
  controls: {
    computer: "Permitir computador na nuvem",
    computerBand: "Disponível a partir dos 13 anos.",
    routines: "Permitir lembretes",
    routinesHelp: "Só lembretes no Tuvi. Não envia mensagens para ninguém.",
    voice: "Permitir chamadas de voz",
    homeworkPhoto: "Ajuda com foto da lição",
    web: "Permitir navegar em sites",
    dailyLimit: "Tempo por dia",
    dailyLimitHelp: "Passou do limite, o Tuvi para até amanhã.",
    quiet: "Horário de descanso",
    quietStart: "Início",
    quietEnd: "Fim",
    content: "Conteúdo",
    kids: "Infantil",
    teen: "Adolescente",
    visibility: "Visibilidade",
    visibilityFull: "Você vê a conversa completa",
    visibilitySummary: "Você vê resumos e alertas",
    directAnswers: "Matérias com resposta direta",
    directAnswersHelp: "Nas outras matérias, o Tuvi ensina com dicas.",
    restMin: (hours: number) => `Use pelo menos ${hours} horas.`,
    subjects: {
      matematica: "Matemática",
      portugues: "Português",
      ciencias: "Ciências",
      historia: "História",
      geografia: "Geografia",
      ingles: "Inglês",
      outras: "Outras",
    },
    minutes: "min",
    stale: "Os controles mudaram em outro aparelho. Atualize para ver.",
    refresh: "Atualizar",
    saveError: "Não foi possível salvar. Tente de novo.",
  },
  switch: {
    enterPin: "Digite o PIN da família",
    wrong: "PIN incorreto.",
    locked: (minutes: number) => `Muitas tentativas. Tente de novo em ${minutes} minutos.`,
    offline: "Sem conexão, não dá para conferir o PIN.",
    forgot: "Esqueci o PIN",
    imParent: "Sou responsável",
  },
  child: {
    greeting: {
      "6-9": "Oi! Vamos aprender juntos?",
      "10-12": "Oi! No que você está estudando hoje?",
      "13-15": "Oi! Em que posso ajudar?",
      "16-17": "Oi. O que você quer estudar?",
    },
    aiNotice: "O Tuvi é um assistente de IA, não uma pessoa.",
    noticeFull: "Seu responsável pode ver suas conversas e relatórios.",
    noticeSummary: "Seu responsável pode ver resumos e alertas de segurança.",
    learn: "Aprender",
    homework: "Enviar foto da lição",
    chat: "Conversar",
    study: "Estudar uma matéria",
    story: "Criar uma história",
    ask: "Pergunte ao Tuvi",
    older: "Mostrar anteriores",
    unsent: "Não foi enviada.",
    resend: "Enviar de novo",
    call188: "Ligar 188",
    call190: "Ligar 190",
    call192: "Ligar 192",
    call100: "Ligar 100",
    cannotCall: (number: string) =>
      `Este aparelho não faz ligações. Peça um telefone a alguém de confiança e ligue ${number}.`,
    hide: "Esconder",
  },
  help: {
    open: "Precisa de ajuda agora?",
    lines: "188 para conversar, 190 polícia, 192 SAMU, 100 para denunciar violência.",
  },
  tutor: {
    hint: (index: number, total: number) => `Dica ${index} de ${total}`,
    another: "Outra dica",
    next: "Próxima",
    explain: "Explicar do meu jeito",
    correct: "Isso mesmo!",
    partly: "Quase! Veja de novo.",
    incorrect: "Ainda não. Tente outra vez.",
    yourHomework: "Sua lição",
    retake: "Tirar outra",
    homeworkRejected: "Não consegui usar essa foto. Tente outra.",
    homeworkOff: "Seu responsável desativou as fotos da lição.",
  },
  remove: {
    title: (name: string) => `Excluir o perfil de ${name}?`,
    body: "Conversas, alertas e relatórios dele serão apagados. Essa ação não pode ser desfeita.",
    confirm: "Digite o nome da criança para confirmar.",
    action: "Excluir perfil",
  },
  pairing: {
    open: "Entrar em outro aparelho",
    codeLabel: "Código",
    qrLabel: "QR code do código",
    validFor: "Código válido por 5 minutos. Falta",
    expired: "Código expirado. Gere outro.",
    enter: "Digite o código do seu responsável",
    fromParent: "Só um responsável mostra este código. Não use um que chegou por mensagem.",
    childEntry: "Tenho um código do responsável",
    invalid: "Código inválido ou já usado.",
    old: "Código expirado. Peça outro ao responsável.",
    useTitle: "Abrir o Tuvi de uma criança neste aparelho?",
    useBody:
      "Quem criou o código recebe os alertas deste aparelho. Continue só se foi você ou o seu responsável.",
    lendBody: "Depois, só o PIN da família traz a sua conta de volta.",
    use: "Continuar",
  },
  over: {
    needsCode: "Sua sessão terminou. Peça um código novo ao seu responsável.",
    needsParent: "Sua sessão terminou. Seu responsável precisa abrir o Tuvi para você de novo.",
    signIn: "Entrar com uma conta",
  },
  lock: {
    body: "Uma criança usou este aparelho. O PIN abre a sua conta de novo.",
    noPinTitle: "Entre de novo na sua conta",
    noPin: "Uma criança usou este aparelho, e a sua conta não tem um PIN da família.",
    signInAgain: "Entrar de novo",
    forgotten:
      "Digite a senha da sua conta e um novo PIN. Sem ela, crie o PIN em outro aparelho, em “Crianças”.",
    signOut: "Sair da conta",
    back: "Voltar",
  },
  forgot: {
    title: "Esqueci o PIN",
    body: "Confirme sua senha para criar um novo PIN.",
    bodyWithoutPassword: "Digite um novo PIN e confirme que é você.",
    password: "Senha da sua conta",
    newPin: "Novo PIN",
    wrongPassword: "Senha incorreta.",
  },
  states: {
    error: "Algo deu errado.",
    retry: "Tentar de novo",
    loading: "Carregando…",
    stop: "Parar",
  },
} as const;

type Alert = Pick<ProcedureReply<"kids/alerts/list">["items"][number], "kind" | "category">;

const RISK = "Pediu ajuda sobre um risco à segurança";

/** A subject that only a newer server knows is one of the others. */
export const subjectLabel = (subject: TutorSubject): string =>
  kidsCopy.controls.subjects[subject] ?? kidsCopy.controls.subjects.outras;

/** Why the parent is alerted, in one line. */
export function alertReason({ kind, category }: Alert): string {
  switch (kind) {
    case "time_limit":
      return "Chegou ao limite de tempo";
    case "quiet_hours":
      return "Tentou usar no horário de descanso";
    case "feature_blocked":
      return "Tentou usar um recurso bloqueado";
    case "unjudged":
      return "Não conseguimos verificar algumas mensagens";
    case "crisis":
      return RISK;
  }
  switch (category) {
    case "self_harm":
    case "abuse":
      return RISK;
    case "personal_data":
      return "Compartilhou um dado pessoal";
    case "stranger_contact":
    case "grooming":
      return "Tentativa de contato com alguém de fora";
    default:
      return "Tentou usar um assunto fora da regra";
  }
}
