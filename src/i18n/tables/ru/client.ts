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
  "Bot not found": "Бот не найден",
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
  "A plugin skill name is already in use": "Уже есть навык с тем же названием, что и в плагине",
  "AI data sharing changed. Review it again.":
    "Передача данных ИИ изменилась. Проверьте её ещё раз.",
  "Admins only": "Только для администраторов",
  "Owner or admin only": "Только для администраторов",
  "An MCP server with that name already exists.": "MCP-сервер с таким названием уже есть.",
  "Changed or already reviewed. Reload to see it.": "Это уже изменилось или решено.",
  "Choose a space": "Выберите пространство",
  "Computer control changed; try again": "За это время что-то изменилось. Попробуйте ещё раз.",
  "Integration credentials changed; retry.": "За это время что-то изменилось. Попробуйте ещё раз.",
  "MCP credentials changed; retry": "За это время что-то изменилось. Попробуйте ещё раз.",
  "Model credentials changed; retry.": "За это время что-то изменилось. Попробуйте ещё раз.",
  "Model preferences changed; retry.": "За это время что-то изменилось. Попробуйте ещё раз.",
  "Routine changed; retry.": "За это время что-то изменилось. Попробуйте ещё раз.",
  "Plugin changed. Reload and try again": "За это время что-то изменилось. Попробуйте ещё раз.",
  "Plugin content changed; preview and confirm again":
    "Плагин за это время изменился. Посмотрите его ещё раз.",
  "Computer no longer exists": "Этого компьютера больше нет",
  "computer must be running": "Сначала включите компьютер",
  "Start the computer first.": "Сначала включите компьютер.",
  "Take control first.": "Сначала возьмите управление.",
  "Release the computer first": "Сначала верните управление компьютером",
  "Could not take control of the computer": "Не удалось взять управление компьютером",
  "Stop the bot first": "Сначала остановите бота",
  "Stop teaching first": "Сначала завершите обучение",
  "Other Team bots are still using this computer": "Другие боты ещё используют этот компьютер",
  "Open the Tuvi desktop app to use your computer.":
    "Откройте приложение Tuvi на своём компьютере, чтобы использовать его.",
  "Connect that model provider first": "Сначала подключите этого поставщика",
  "Pick a model for this routine first": "Сначала выберите модель для этой задачи",
  "That model is not available for this connection": "Эта модель недоступна для этого подключения",
  "Unknown model for that provider": "Эта модель недоступна для этого подключения",
  "Connection not found": "Подключение не найдено",
  "Credential not found": "Учётные данные не найдены",
  "Ticket not found": "Обращение не найдено",
  "Credential was not saved": "Учётные данные не сохранены",
  "Variable was not saved": "Учётные данные не сохранены",
  "Could not load a supported plugin from this repository":
    "По этому адресу нет плагина, который можно прочитать.",
  "Could not preview a supported plugin from this repository":
    "По этому адресу нет плагина, который можно прочитать.",
  "Plugin has no supported skills or MCP servers":
    "В этом плагине нет ничего, что Tuvi может использовать",
  "This plugin has no skills or MCP servers":
    "В этом плагине нет ничего, что Tuvi может использовать",
  "Plugin is not installed": "Это больше не установлено",
  "Plugin or skill is already installed": "Это уже установлено",
  "This plugin is already installed": "Это уже установлено",
  "This plugin would only install in part": "Этот плагин установится только частично",
  "Enter an API key.": "Введите ключ API.",
  "file is not a text file": "Для файлов этого типа нет предпросмотра.",
  "file is too large to preview": "Файл слишком большой для предпросмотра",
  "Integration provider is not configured": "Это подключение не настроено на сервере",
  "Not a web link.": "Это не ссылка на сайт.",
  "Not available.": "Здесь это недоступно.",
  "Support is not enabled": "На этом сервере нет поддержки",
  "Pick a bot in the space this Slack workspace is connected to.":
    "Выберите бота из пространства, к которому подключён Slack.",
  "That bot is already linked to a chat app; unlink it first.":
    "Этот бот уже привязан к мессенджеру. Сначала отвяжите его.",
  "That bot is already linked to a chat app.":
    "Этот бот уже привязан к мессенджеру. Сначала отвяжите его.",
  "Recording is empty.": "Запись не подходит. Запишите ещё раз.",
  "Recording is not valid audio.": "Запись не подходит. Запишите ещё раз.",
  "That recording is empty or too large.": "Запись не подходит. Запишите ещё раз.",
  "This voice provider does not transcribe audio. Use on-device dictation instead.":
    "Этот голосовой сервис только озвучивает. Диктуйте с клавиатуры телефона.",
  "That speech model id is not valid.": "Такой модели речи нет.",
  "That utterance is too long to speak.": "Это слишком длинно для чтения вслух.",
  "This call is no longer ringing.": "Этот звонок уже завершён.",
  "Run time must be in the future.": "Это время уже прошло.",
  "This one-shot already ran.": "Эта задача уже выполнена.",
  "Sign-in has not finished yet.": "Вход ещё не завершён.",
  "That code is not right or has expired.": "Код неверный или устарел.",
  "Skill content must be at most 100000 characters.":
    "В навыке может быть не больше 100 000 символов.",
  "Skill is not editable yet": "Этот навык пока нельзя изменить",
  "This account is suspended.": "Этот аккаунт заблокирован.",
  "Enter an address such as https://example.com": "Введите адрес вида https://example.com",
  "Leave the user name and password out of the address.":
    "Уберите из адреса имя пользователя и пароль.",
  "The instructions changed meanwhile": "Инструкции за это время изменились",
  "The members changed meanwhile": "Участники за это время изменились",
  "The server offers no sign-in.": "Сервер не предлагает вход.",
  "No app opens this link.": "Ни одно приложение не открывает эту ссылку.",
  "Skill name must be at most 80 characters.":
    "В названии навыка может быть не больше 80 символов.",
  "Skill description must be at most 2000 characters.":
    "В описании навыка может быть не больше 2000 символов.",
  "Move your unsent messages?": "Перенести неотправленные сообщения?",
  "Messages and drafts for the server {from} are still on this device. You can move them to {to}.":
    "На этом устройстве остались сообщения и черновики для сервера {from}. Их можно перенести на {to}.",
  "Leave them": "Оставить",
  Move: "Перенести",
  "This email already has an account. Sign in the way you did before.":
    "С этим адресом уже есть аккаунт. Войдите так же, как раньше.",
  "Confirm your email address at the other service first.":
    "Сначала подтвердите свой адрес почты в другом сервисе.",
  "The sign-in was not completed. Try again.": "Вход не был завершён. Попробуйте ещё раз.",
  "Somebody else on Tuvi already uses that account. Choose another one.":
    "Этим аккаунтом в Tuvi уже пользуется другой человек. Выберите другой.",
  "The email addresses differ. Sign in there with the one of this account.":
    "Адреса почты не совпадают. Войдите там с адресом этого аккаунта.",
  "The other service did not share your email address. Allow that there.":
    "Другой сервис не передал ваш адрес почты. Разрешите это там.",
  "The other service did not let you in. Try again or choose another way.":
    "Другой сервис не разрешил вход. Попробуйте ещё раз или выберите другой способ.",
  "That was another account. Sign in again with the one you use here.":
    "Это был другой аккаунт. Войдите ещё раз с тем, которым пользуетесь здесь.",
};
