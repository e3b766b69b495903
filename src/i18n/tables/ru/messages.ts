export default {
  Copied: "Скопировано",
  "Copy code": "Скопировать код",
  Copy: "Скопировать",
  "Change model": "Сменить модель",
  "Replace key": "Заменить ключ",
  "Add Model": "Добавить модель",
  "Model provider": "Поставщик модели",
  Status: "Статус",
  "Provider message": "Сообщение поставщика",
  Limit: "Лимит",
  Resets: "Сброс",
  "Technical details": "Технические сведения",
  "This bot's reply stopped at its key's usage limit. Your own key has its own limits.":
    "Ответ этого бота остановился на лимите использования его ключа. У вашего ключа свои лимиты.",
  "This bot's reply stopped at its key's daily limit. Your own key has its own limits.":
    "Ответ этого бота остановился на дневном лимите его ключа. У вашего ключа свои лимиты.",
  "This bot's reply stopped at its key's weekly limit. Your own key has its own limits.":
    "Ответ этого бота остановился на недельном лимите его ключа. У вашего ключа свои лимиты.",
  "This bot's reply stopped at its key's monthly limit. Your own key has its own limits.":
    "Ответ этого бота остановился на месячном лимите его ключа. У вашего ключа свои лимиты.",
  "The bot couldn't reply because its provider's usage limit was reached.":
    "Бот не смог ответить: достигнут лимит использования у поставщика.",
  "The bot couldn't reply because its provider's daily limit was reached.":
    "Бот не смог ответить: достигнут дневной лимит у поставщика.",
  "The bot couldn't reply because its provider's weekly limit was reached.":
    "Бот не смог ответить: достигнут недельный лимит у поставщика.",
  "The bot couldn't reply because its provider's monthly limit was reached.":
    "Бот не смог ответить: достигнут месячный лимит у поставщика.",
  "The provider received too many requests to answer this bot.":
    "Поставщик получил слишком много запросов и не смог ответить этому боту.",
  "The provider refused the key this bot used for its reply.":
    "Поставщик отклонил ключ, с которым отвечал этот бот.",
  "The provider couldn't serve the model selected for this bot.":
    "Поставщик не смог предоставить модель, выбранную для этого бота.",
  "The bot couldn't finish its reply. Technical details includes the reported error.":
    "Бот не смог закончить ответ. Ошибка указана в технических сведениях.",
};
