export default {
  "Tuvi is temporarily unavailable. Try again in a few minutes.":
    "Tuvi временно недоступен. Повторите через несколько минут.",
  "Connect a model in Settings before running bots.":
    "Подключите модель в настройках, прежде чем запускать ботов.",
  "This bot has no computer. Choose one in its settings and try again.":
    "У этого бота нет компьютера. Выберите его в настройках бота и повторите.",
  "This run stopped several times while working and was ended. Send your message again to retry.":
    "Этот запуск несколько раз прерывался и был завершён. Отправьте сообщение ещё раз, чтобы повторить.",
  "The model provider returned an error.": "Поставщик модели вернул ошибку.",
  "The model hit its output limit before finishing its reply.":
    "Модель достигла лимита вывода, не закончив ответ.",
  "This connection's request limit is too small. Choose another model.":
    "У этого подключения слишком маленький лимит запроса. Выберите другую модель.",
  "This model's context window is too small. Choose another model.":
    "У этой модели слишком маленькое контекстное окно. Выберите другую модель.",
  "{provider} key hit its limit.": "{provider}: исчерпан лимит ключа.",
  "{provider} key hit its daily limit.": "{provider}: исчерпан дневной лимит ключа.",
  "{provider} key hit its weekly limit.": "{provider}: исчерпан недельный лимит ключа.",
  "{provider} key hit its monthly limit.": "{provider}: исчерпан месячный лимит ключа.",
  "{provider} reached its credit limit.": "{provider}: исчерпан лимит кредитов.",
  "{provider} reached its daily credit limit.": "{provider}: исчерпан дневной лимит кредитов.",
  "{provider} reached its weekly credit limit.": "{provider}: исчерпан недельный лимит кредитов.",
  "{provider} reached its monthly credit limit.": "{provider}: исчерпан месячный лимит кредитов.",
  "{provider} reached its spending limit.": "{provider}: исчерпан лимит расходов.",
  "{provider} reached its daily spending limit.": "{provider}: исчерпан дневной лимит расходов.",
  "{provider} reached its weekly spending limit.": "{provider}: исчерпан недельный лимит расходов.",
  "{provider} reached its monthly spending limit.": "{provider}: исчерпан месячный лимит расходов.",
  "{provider} rejected the API key. Check your connection settings.":
    "{provider} не принял ключ API. Проверьте настройки подключения.",
  "{provider} is rate limiting requests. Try again shortly.":
    "{provider} ограничивает частоту запросов. Повторите чуть позже.",
  "This conversation is too long for the model. Retrying won't help. Start a new chat or shorten your message.":
    "Эта переписка слишком длинная для модели. Повтор не поможет. Начните новый чат или сократите сообщение.",
  "{provider} denied access to this model.": "{provider} не дал доступ к этой модели.",
  "{provider} can't run this model.": "{provider} не может запустить эту модель.",
  "{provider} is overloaded right now. Try again in a moment.":
    "{provider} сейчас испытывает перегрузку. Повторите через минуту.",
  "{provider} couldn't be reached. Check that it's running.":
    "{provider} не отвечает. Проверьте, что сервис запущен.",
  "{provider} took too long to respond. Try again.":
    "{provider} слишком долго не отвечает. Повторите попытку.",
  "The model returned an unusable response. Try again.":
    "Модель вернула непригодный ответ. Повторите попытку.",
  "{summary} Resets {date}.": "{summary} Обновится {date}.",
  "{summary} No backup model was usable for this request.":
    "{summary} Ни одна резервная модель не подошла для этого запроса.",
  "{summary} Backup models failed or were unavailable for this request.":
    "{summary} Резервные модели не справились или были недоступны для этого запроса.",
  "{summary} Your backup models also failed.":
    "{summary} Ваши резервные модели тоже не справились.",
  "One-time": "Один раз",
  "Every hour": "Каждый час",
  "Every minute": "Каждую минуту",
  Cron: "Cron",
  "Every day": "Каждый день",
  Weekdays: "По будням",
  Weekends: "По выходным",
  "Every Monday": "Каждый понедельник",
  Monthly: "Каждый месяц",
  Sunday: "воскресенье",
  Monday: "понедельник",
  Tuesday: "вторник",
  Wednesday: "среда",
  Thursday: "четверг",
  Friday: "пятница",
  Saturday: "суббота",
  minute: "минуту",
  hour: "час",
  day: "день",
  minutes: "минут",
  days: "дней",
  "every {n} {unit}": "каждые {n} {unit}",
  "{n} {unit}": "{n} {unit}",
  "at {time}": "в {time}",
  "on the 1st at {time}": "1-го числа в {time}",
  "on day {day} at {time}": "{day}-го числа в {time}",
  "Every hour at :{minute}": "Каждый час на {minute}-й минуте",
  "Every {n} hours at :{minute}": "Каждые {n} ч на {minute}-й минуте",
  "{from} to {to}": "Каждую неделю: {from} – {to}",
  "Every {day}": "Каждую неделю: {day}",
  "Every {days} and {last}": "Каждую неделю: {days} и {last}",
};
