export default {
  Copied: "Copiado",
  "Copy code": "Copiar código",
  Copy: "Copiar",
  "Change model": "Trocar modelo",
  "Replace key": "Substituir chave",
  "Add Model": "Adicionar modelo",
  "Model provider": "Provedor do modelo",
  Status: "Status",
  "Provider message": "Mensagem do provedor",
  Limit: "Limite",
  Resets: "Renova em",
  "Technical details": "Detalhes técnicos",
  "This bot's reply stopped at its key's usage limit. Your own key has its own limits.":
    "A resposta deste Tuvi parou no limite de uso da chave dele. Sua própria chave tem limites próprios.",
  "This bot's reply stopped at its key's daily limit. Your own key has its own limits.":
    "A resposta deste Tuvi parou no limite diário da chave dele. Sua própria chave tem limites próprios.",
  "This bot's reply stopped at its key's weekly limit. Your own key has its own limits.":
    "A resposta deste Tuvi parou no limite semanal da chave dele. Sua própria chave tem limites próprios.",
  "This bot's reply stopped at its key's monthly limit. Your own key has its own limits.":
    "A resposta deste Tuvi parou no limite mensal da chave dele. Sua própria chave tem limites próprios.",
  "The bot couldn't reply because its provider's usage limit was reached.":
    "O Tuvi não conseguiu responder porque o limite de uso do provedor foi atingido.",
  "The bot couldn't reply because its provider's daily limit was reached.":
    "O Tuvi não conseguiu responder porque o limite diário do provedor foi atingido.",
  "The bot couldn't reply because its provider's weekly limit was reached.":
    "O Tuvi não conseguiu responder porque o limite semanal do provedor foi atingido.",
  "The bot couldn't reply because its provider's monthly limit was reached.":
    "O Tuvi não conseguiu responder porque o limite mensal do provedor foi atingido.",
  "The provider received too many requests to answer this bot.":
    "O provedor recebeu solicitações demais para responder a este Tuvi.",
  "The provider refused the key this bot used for its reply.":
    "O provedor recusou a chave que este Tuvi usou na resposta.",
  "The provider couldn't serve the model selected for this bot.":
    "O provedor não conseguiu oferecer o modelo escolhido para este Tuvi.",
  "The bot couldn't finish its reply. Technical details includes the reported error.":
    "O Tuvi não conseguiu terminar a resposta. Os detalhes técnicos incluem o erro informado.",
};
