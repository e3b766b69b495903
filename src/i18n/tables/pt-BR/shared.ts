export default {
  "Tuvi is temporarily unavailable. Try again in a few minutes.":
    "O Tuvi está temporariamente indisponível. Tente novamente em alguns minutos.",
  "Connect a model in Settings before running bots.":
    "Conecte um modelo nas Configurações antes de usar os Tuvis.",
  "This bot has no computer. Choose one in its settings and try again.":
    "Este Tuvi não tem computador. Escolha um nas configurações dele e tente novamente.",
  "This run stopped several times while working and was ended. Send your message again to retry.":
    "Esta execução parou várias vezes durante o trabalho e foi encerrada. Envie a mensagem novamente para tentar outra vez.",
  "The model provider returned an error.": "O provedor do modelo retornou um erro.",
  "The model hit its output limit before finishing its reply.":
    "O modelo atingiu o limite de saída antes de terminar a resposta.",
  "This connection's request limit is too small. Choose another model.":
    "O limite de solicitação desta conexão é pequeno demais. Escolha outro modelo.",
  "This model's context window is too small. Choose another model.":
    "A janela de contexto deste modelo é pequena demais. Escolha outro modelo.",
  "{provider} key hit its limit.": "{provider}: limite da chave atingido.",
  "{provider} key hit its daily limit.": "{provider}: limite diário da chave atingido.",
  "{provider} key hit its weekly limit.": "{provider}: limite semanal da chave atingido.",
  "{provider} key hit its monthly limit.": "{provider}: limite mensal da chave atingido.",
  "{provider} reached its credit limit.": "{provider}: limite de créditos atingido.",
  "{provider} reached its daily credit limit.": "{provider}: limite diário de créditos atingido.",
  "{provider} reached its weekly credit limit.": "{provider}: limite semanal de créditos atingido.",
  "{provider} reached its monthly credit limit.": "{provider}: limite mensal de créditos atingido.",
  "{provider} reached its spending limit.": "{provider}: limite de gastos atingido.",
  "{provider} reached its daily spending limit.": "{provider}: limite diário de gastos atingido.",
  "{provider} reached its weekly spending limit.": "{provider}: limite semanal de gastos atingido.",
  "{provider} reached its monthly spending limit.": "{provider}: limite mensal de gastos atingido.",
  "{provider} rejected the API key. Check your connection settings.":
    "{provider} recusou a chave de API. Verifique as configurações da conexão.",
  "{provider} is rate limiting requests. Try again shortly.":
    "{provider} está limitando as solicitações. Tente novamente em instantes.",
  "This conversation is too long for the model. Retrying won't help. Start a new chat or shorten your message.":
    "Esta conversa é longa demais para o modelo. Tentar novamente não adianta. Comece uma nova conversa ou encurte a mensagem.",
  "{provider} denied access to this model.": "{provider} negou o acesso a este modelo.",
  "{provider} can't run this model.": "{provider} não consegue executar este modelo.",
  "{provider} is overloaded right now. Try again in a moment.":
    "{provider} está com sobrecarga agora. Tente novamente em instantes.",
  "{provider} couldn't be reached. Check that it's running.":
    "Não foi possível acessar {provider}. Verifique se está em execução.",
  "{provider} took too long to respond. Try again.":
    "{provider} demorou demais para responder. Tente novamente.",
  "The model returned an unusable response. Try again.":
    "O modelo retornou uma resposta que não pode ser usada. Tente novamente.",
  "{summary} Resets {date}.": "{summary} Renova em {date}.",
  "{summary} No backup model was usable for this request.":
    "{summary} Nenhum modelo reserva pôde ser usado neste pedido.",
  "{summary} Backup models failed or were unavailable for this request.":
    "{summary} Os modelos reserva falharam ou não estavam disponíveis para este pedido.",
  "{summary} Your backup models also failed.": "{summary} Seus modelos reserva também falharam.",
  "One-time": "Uma vez",
  "Every hour": "A cada hora",
  "Every minute": "A cada minuto",
  Cron: "Cron",
  "Every day": "Todos os dias",
  Weekdays: "De segunda a sexta",
  Weekends: "Fins de semana",
  "Every Monday": "Toda segunda-feira",
  Monthly: "Todo mês",
  Sunday: "domingo",
  Monday: "segunda-feira",
  Tuesday: "terça-feira",
  Wednesday: "quarta-feira",
  Thursday: "quinta-feira",
  Friday: "sexta-feira",
  Saturday: "sábado",
  minute: "minuto",
  hour: "hora",
  day: "dia",
  minutes: "minutos",
  days: "dias",
  "every {n} {unit}": "a cada {n} {unit}",
  "{n} {unit}": "{n} {unit}",
  "at {time}": "às {time}",
  "on the 1st at {time}": "no dia 1 às {time}",
  "on day {day} at {time}": "no dia {day} às {time}",
  "Every hour at :{minute}": "A cada hora no minuto {minute}",
  "Every {n} hours at :{minute}": "A cada {n} horas no minuto {minute}",
  "{from} to {to}": "De {from} a {to}",
  "Every {day}": "A cada {day}",
  "Every {days} and {last}": "A cada {days} e {last}",
};
