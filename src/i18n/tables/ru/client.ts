export default {
  "Could not update name": "Не удалось изменить имя",
  "Could not change password": "Не удалось изменить пароль",
  "Could not delete account": "Не удалось удалить аккаунт",
  "Could not clear the local session": "Не удалось завершить локальный сеанс",
  "Could not load sign-in options": "Не удалось загрузить способы входа",
  "Could not continue": "Не удалось продолжить",
  "Sign-up did not return a session": "Регистрация не создала сеанс",
  "Sign-in did not return a session": "Вход не создал сеанс",
  "Sign-up is by invitation for now": "Пока регистрация только по приглашению",
  "Create your account at {address}, then sign in here":
    "Создайте аккаунт на {address}, затем войдите здесь",
  "Too many sign-ups from this network. Try again later.":
    "Слишком много регистраций из этой сети. Попробуйте позже.",
  "Sign-up is busy right now. Try again later or use an invitation.":
    "Сейчас слишком много регистраций. Попробуйте позже или используйте приглашение.",
  "Sign-up is paused for now. Try again later.":
    "Регистрация временно приостановлена. Попробуйте позже.",
  "Update the app to create an account": "Обновите приложение, чтобы создать аккаунт",
  "Could not send reset email": "Не удалось отправить письмо для сброса",
  "Could not load integrations": "Не удалось загрузить интеграции",
  "Something went wrong. Try again.": "Что-то пошло не так. Попробуйте ещё раз.",
  "Enter a valid email": "Введите действительный адрес почты",
  "Enter a password": "Введите пароль",
  "SSO is temporarily unavailable. Try again.": "SSO временно недоступен. Попробуйте ещё раз.",
  "Sign in to your existing account to link SSO":
    "Войдите в существующий аккаунт, чтобы привязать SSO",
  "Registration is closed": "Регистрация закрыта",
  "Email is not allowed to register": "С этим адресом нельзя зарегистрироваться",
  "Email verification required": "Нужно подтвердить почту",
  "Sign in again": "Войти ещё раз",
  "Password sign-in is turned off on this server": "Вход по паролю отключён на этом сервере",
  "Password must be {max} characters or fewer": "Пароль должен быть не длиннее {max} символов",
  "Invalid code": "Неверный код",
  "Request a new code": "Запросите новый код",
  "Too many attempts. Try again in a few minutes.":
    "Слишком много попыток. Попробуйте через несколько минут.",
  "Could not reach the server": "Не удалось связаться с сервером",
  "The server had a problem. Try again in a moment.":
    "На сервере возникла проблема. Попробуйте чуть позже.",
  "This app needs its own sign-in setup to connect.":
    "Для подключения этому приложению нужна собственная настройка входа.",
  "Needs an OAuth client ID": "Нужен идентификатор клиента OAuth",
  "The computer is busy. Try again in a moment.": "Компьютер занят. Попробуйте чуть позже.",
  "Allow AI data sharing to continue.": "Чтобы продолжить, разрешите передачу данных ИИ.",
  "Your voice provider is out of credit.":
    "На счёте вашего голосового сервиса закончились средства.",
  "Your voice provider key was rejected.": "Ключ вашего голосового сервиса отклонён.",
  "Could not save your sign-in on this device. Try again.":
    "Не удалось сохранить вход на этом устройстве. Попробуйте ещё раз.",
  Bot: "Бот",
  Group: "Группа",
  Space: "Пространство",
  Chats: "Чаты",
  Routine: "Задача",
  Member: "Участник",
  subagent: "субагент",
  Owner: "Владелец",
  "Android blocked notifications.": "Android заблокировал уведомления.",
  "Too many unsent messages": "Слишком много неотправленных сообщений",
  "Failed to send message": "Не удалось отправить сообщение",
  "Add an AI model to keep chatting": "Добавьте модель ИИ, чтобы продолжить общение",
  "Not Now": "Не сейчас",
  "You can turn this off in Account → AI data sharing.":
    "Это можно отключить в разделе «Аккаунт → Передача данных ИИ».",
  "Share data with {name}?": "Передавать данные в {name}?",
  "Not now": "Не сейчас",
  "Privacy policy": "Политика конфиденциальности",
  Allow: "Разрешить",
  "Update your server to use AI data sharing in this mobile version.":
    "Обновите сервер, чтобы использовать передачу данных ИИ в этой мобильной версии.",
  "The server changed while starting the request": "Сервер изменился во время запроса",
  "Enter a server URL": "Введите адрес сервера",
  "That doesn’t look like a URL": "Это не похоже на адрес",
  "Use an http or https URL": "Используйте адрес http или https",
  "That URL is missing a host": "В адресе не указан хост",
  "Public servers need https://. HTTP only works on your local network.":
    "Публичным серверам нужен https://. HTTP работает только в локальной сети.",
  "Public servers need https://": "Публичным серверам нужен https://",
  "That URL did not look like a Tuvi server": "По этому адресу нет сервера Tuvi",
  "Could not reach that server": "Не удалось связаться с этим сервером",
  "Could not clear the previous server session": "Не удалось завершить сеанс прежнего сервера",
  "Could not save the server URL": "Не удалось сохранить адрес сервера",
  "Could not clear the custom server URL": "Не удалось удалить адрес своего сервера",
  "Messages, chat history, bot instructions, memories, attachments, screenshots and connected-app content are sent to run your bots, including routines.":
    "Сообщения, история чатов, инструкции ботов, воспоминания, вложения, снимки экрана и данные подключённых приложений передаются для работы ваших ботов, включая задачи.",
  "Your recordings are sent for transcription, and text you play is sent to generate speech.":
    "Ваши записи передаются для расшифровки, а прослушиваемый текст — для озвучивания.",
  "Conversation summaries, memories, searches and bot and Space IDs are sent to store and recall context.":
    "Сводки разговоров, воспоминания, поисковые запросы и идентификаторы ботов и пространств передаются для хранения и восстановления контекста.",
  "This model cannot read images. Choose a model that supports images.":
    "Эта модель не читает изображения. Выберите модель с поддержкой изображений.",
  "Image input is not configured for this model.": "Для этой модели не настроен ввод изображений.",
  "Messaged {peer}": "Сообщение для {peer}",
  "Message from {peer}": "Сообщение от {peer}",
  "Wrong email or password": "Неверная почта или пароль",
  "Wrong password": "Неверный пароль",
  "Password must be {min} characters or more": "Пароль должен быть не короче {min} символов",
  "This email already has an account. Sign in instead.":
    "С этой почтой уже есть аккаунт. Войдите в него.",
  "Message not found": "Сообщение не найдено",
  "Tuvi not found": "Бот не найден",
  "File not found.": "Файл не найден.",
  "This prompt is no longer awaiting an answer": "Этот вопрос больше не ждёт ответа",
  "Too many messages. Try again later.": "Слишком много сообщений. Попробуйте позже.",
  "You are sending too fast. Try again in a moment.": "Слишком быстро. Попробуйте чуть позже.",
  "A skill with that name already exists.": "Навык с таким названием уже есть.",
  "Review AI data sharing in Account settings before continuing.":
    "Сначала проверьте передачу данных ИИ в разделе «Аккаунт».",
  "The tools finished, but the model did not write a final answer. Rephrase the request and try again.":
    "Инструменты отработали, но модель не написала ответ. Сформулируйте запрос иначе и попробуйте ещё раз.",
  "The model did not run the approved action. Try again.":
    "Модель не выполнила одобренное действие. Попробуйте ещё раз.",
  "Too many computer requests. Try again later.":
    "Слишком много запросов к компьютеру. Попробуйте позже.",
  "Stopped. This stayed queued without starting.": "Остановлено. Так и не дождалось очереди.",
  "Stopped. This was still waiting for an answer.": "Остановлено. Ответа так и не было.",
  "Stopped. This was still waiting for you on the screen.":
    "Остановлено. Вас так и не дождались у экрана.",
};
