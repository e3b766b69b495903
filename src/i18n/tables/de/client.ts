export default {
  "Could not update name": "Name konnte nicht geändert werden",
  "Could not change password": "Passwort konnte nicht geändert werden",
  "Could not delete account": "Konto konnte nicht gelöscht werden",
  "Could not clear the local session": "Lokale Sitzung konnte nicht beendet werden",
  "Could not load sign-in options": "Anmeldeoptionen konnten nicht geladen werden",
  "Could not continue": "Das hat nicht geklappt",
  "Sign-up did not return a session": "Die Registrierung hat keine Sitzung geliefert",
  "Sign-in did not return a session": "Die Anmeldung hat keine Sitzung geliefert",
  "Sign-up is by invitation for now": "Registrieren geht vorerst nur mit Einladung",
  "Create your account at {address}, then sign in here":
    "Erstelle dein Konto auf {address} und melde dich dann hier an",
  "Too many sign-ups from this network. Try again later.":
    "Zu viele Registrierungen aus diesem Netzwerk. Versuche es später erneut.",
  "Sign-up is busy right now. Try again later or use an invitation.":
    "Gerade registrieren sich sehr viele. Versuche es später oder nutze eine Einladung.",
  "Sign-up is paused for now. Try again later.":
    "Registrierungen sind gerade pausiert. Versuche es später erneut.",
  "Update the app to create an account": "Aktualisiere die App, um ein Konto zu erstellen",
  "Could not send reset email": "E-Mail zum Zurücksetzen konnte nicht gesendet werden",
  "Could not load integrations": "Integrationen konnten nicht geladen werden",
  "Something went wrong. Try again.": "Etwas ist schiefgelaufen. Versuche es noch einmal.",
  "Enter a valid email": "Gib eine gültige E-Mail-Adresse ein",
  "Enter a password": "Gib ein Passwort ein",
  "SSO is temporarily unavailable. Try again.":
    "SSO ist vorübergehend nicht verfügbar. Versuche es noch einmal.",
  "Sign in to your existing account to link SSO":
    "Melde dich in deinem bestehenden Konto an, um SSO zu verknüpfen",
  "Registration is closed": "Die Registrierung ist geschlossen",
  "Email is not allowed to register": "Diese E-Mail-Adresse darf sich nicht registrieren",
  "Email verification required": "E-Mail-Bestätigung erforderlich",
  "Sign in again": "Erneut anmelden",
  "Password sign-in is turned off on this server":
    "Die Anmeldung mit Passwort ist auf diesem Server deaktiviert",
  "Password must be {max} characters or fewer": "Das Passwort darf höchstens {max} Zeichen haben",
  "Invalid code": "Ungültiger Code",
  "Request a new code": "Fordere einen neuen Code an",
  "Too many attempts. Try again in a few minutes.":
    "Zu viele Versuche. Versuche es in ein paar Minuten erneut.",
  "Could not reach the server": "Der Server ist nicht erreichbar",
  "The server had a problem. Try again in a moment.":
    "Der Server hatte ein Problem. Versuche es gleich noch einmal.",
  "This app needs its own sign-in setup to connect.":
    "Für diese App muss erst eine eigene Anmeldung eingerichtet werden.",
  "Needs an OAuth client ID": "Braucht eine OAuth-Client-ID",
  "The computer is busy. Try again in a moment.":
    "Der Computer ist beschäftigt. Versuche es gleich noch einmal.",
  "Allow AI data sharing to continue.": "Erlaube die Datenweitergabe an KI, um fortzufahren.",
  "Your voice provider is out of credit.": "Dein Sprachanbieter hat kein Guthaben mehr.",
  "Your voice provider key was rejected.": "Der Schlüssel deines Sprachanbieters wurde abgelehnt.",
  "Could not save your sign-in on this device. Try again.":
    "Die Anmeldung konnte auf diesem Gerät nicht gespeichert werden. Versuche es noch einmal.",
  Bot: "Bot",
  Group: "Gruppe",
  Space: "Bereich",
  Chats: "Chats",
  Routine: "Routine",
  Member: "Mitglied",
  subagent: "Subagent",
  Owner: "Inhaber",
  "Android blocked notifications.": "Android hat Benachrichtigungen blockiert.",
  "Too many unsent messages": "Zu viele nicht gesendete Nachrichten",
  "Failed to send message": "Nachricht konnte nicht gesendet werden",
  "Add an AI model to keep chatting": "Füge ein KI-Modell hinzu, um weiterzuchatten",
  "Not Now": "Nicht jetzt",
  "You can turn this off in Account → AI data sharing.":
    "Du kannst das unter Konto → KI-Datenweitergabe ausschalten.",
  "Share data with {name}?": "Daten an {name} weitergeben?",
  "Not now": "Nicht jetzt",
  "Privacy policy": "Datenschutz",
  Allow: "Erlauben",
  "Update your server to use AI data sharing in this mobile version.":
    "Aktualisiere deinen Server, um die KI-Datenweitergabe in dieser Version zu nutzen.",
  "The server changed while starting the request":
    "Der Server hat sich während der Anfrage geändert",
  "Enter a server URL": "Gib eine Serveradresse ein",
  "That doesn’t look like a URL": "Das sieht nicht nach einer Adresse aus",
  "Use an http or https URL": "Verwende eine http- oder https-Adresse",
  "That URL is missing a host": "In der Adresse fehlt der Host",
  "Public servers need https://. HTTP only works on your local network.":
    "Öffentliche Server brauchen https://. HTTP geht nur in deinem lokalen Netzwerk.",
  "Public servers need https://": "Öffentliche Server brauchen https://",
  "That URL did not look like a Tuvi server": "Unter dieser Adresse ist kein Tuvi-Server",
  "Could not reach that server": "Dieser Server ist nicht erreichbar",
  "Could not clear the previous server session":
    "Die Sitzung des vorherigen Servers konnte nicht beendet werden",
  "Could not save the server URL": "Die Serveradresse konnte nicht gespeichert werden",
  "Could not clear the custom server URL": "Die eigene Serveradresse konnte nicht entfernt werden",
  "Messages, chat history, bot instructions, memories, attachments, screenshots and connected-app content are sent to run your bots, including routines.":
    "Nachrichten, Chatverläufe, Bot-Anweisungen, Erinnerungen, Anhänge, Bildschirmfotos und Inhalte verbundener Apps werden gesendet, um deine Bots samt Routinen auszuführen.",
  "Your recordings are sent for transcription, and text you play is sent to generate speech.":
    "Deine Aufnahmen werden zum Transkribieren gesendet, und vorgelesener Text wird zum Erzeugen der Sprache gesendet.",
  "Conversation summaries, memories, searches and bot and Space IDs are sent to store and recall context.":
    "Gesprächszusammenfassungen, Erinnerungen, Suchanfragen sowie Bot- und Bereichs-IDs werden gesendet, um Zusammenhänge zu speichern und abzurufen.",
  "This model cannot read images. Choose a model that supports images.":
    "Dieses Modell kann keine Bilder lesen. Wähle eines, das Bilder unterstützt.",
  "Image input is not configured for this model.":
    "Bildeingabe ist für dieses Modell nicht eingerichtet.",
  "Messaged {peer}": "Nachricht an {peer}",
  "Message from {peer}": "Nachricht von {peer}",
  "Wrong email or password": "E-Mail-Adresse oder Passwort stimmt nicht",
  "Wrong password": "Das Passwort stimmt nicht",
  "Password must be {min} characters or more": "Das Passwort braucht mindestens {min} Zeichen",
  "This email already has an account. Sign in instead.":
    "Zu dieser E-Mail-Adresse gibt es schon ein Konto. Melde dich damit an.",
  "Message not found": "Nachricht nicht gefunden",
  "Bot not found": "Bot nicht gefunden",
  "File not found.": "Datei nicht gefunden.",
  "This prompt is no longer awaiting an answer": "Diese Frage wartet nicht mehr auf eine Antwort",
  "Too many messages. Try again later.": "Zu viele Nachrichten. Versuche es später noch einmal.",
  "You are sending too fast. Try again in a moment.":
    "Das geht zu schnell. Versuche es gleich noch einmal.",
  "A skill with that name already exists.": "Eine Fähigkeit mit diesem Namen gibt es schon.",
  "Review AI data sharing in Account settings before continuing.":
    "Sieh dir zuerst unter „Konto“ die KI-Datenweitergabe an.",
  "The tools finished, but the model did not write a final answer. Rephrase the request and try again.":
    "Die Werkzeuge sind fertig, aber das Modell hat keine Antwort geschrieben. Formuliere die Anfrage anders und versuche es noch einmal.",
  "The model did not run the approved action. Try again.":
    "Das Modell hat die genehmigte Aktion nicht ausgeführt. Versuche es noch einmal.",
  "Too many computer requests. Try again later.":
    "Zu viele Anfragen an den Computer. Versuche es später noch einmal.",
  "Stopped. This stayed queued without starting.": "Beendet. Kam nicht aus der Warteschlange.",
  "Stopped. This was still waiting for an answer.": "Beendet. Es fehlte noch eine Antwort.",
  "Stopped. This was still waiting for you on the screen.":
    "Beendet. Du wurdest noch am Bildschirm gebraucht.",
  "A plugin skill name is already in use":
    "Eine Fähigkeit mit dem Namen einer Fähigkeit des Plugins gibt es schon",
  "AI data sharing changed. Review it again.":
    "Die KI-Datenweitergabe hat sich geändert. Sieh sie dir noch einmal an.",
  "Admins only": "Das dürfen nur Admins",
  "Owner or admin only": "Das dürfen nur Admins",
  "An MCP server with that name already exists.":
    "Einen MCP-Server mit diesem Namen gibt es schon.",
  "Changed or already reviewed. Reload to see it.":
    "Das hat sich inzwischen geändert oder ist schon entschieden.",
  "Choose a space": "Wähle einen Bereich",
  "Computer control changed; try again":
    "Das hat sich inzwischen geändert. Versuche es noch einmal.",
  "Integration credentials changed; retry.":
    "Das hat sich inzwischen geändert. Versuche es noch einmal.",
  "MCP credentials changed; retry": "Das hat sich inzwischen geändert. Versuche es noch einmal.",
  "Model credentials changed; retry.": "Das hat sich inzwischen geändert. Versuche es noch einmal.",
  "Model preferences changed; retry.": "Das hat sich inzwischen geändert. Versuche es noch einmal.",
  "Routine changed; retry.": "Das hat sich inzwischen geändert. Versuche es noch einmal.",
  "Plugin changed. Reload and try again":
    "Das hat sich inzwischen geändert. Versuche es noch einmal.",
  "Plugin content changed; preview and confirm again":
    "Das Plugin hat sich inzwischen geändert. Sieh es dir noch einmal an.",
  "Computer no longer exists": "Diesen Computer gibt es nicht mehr",
  "computer must be running": "Starte zuerst den Computer",
  "Start the computer first.": "Starte zuerst den Computer.",
  "Take control first.": "Übernimm zuerst den Computer.",
  "Release the computer first": "Gib zuerst den Computer zurück",
  "Could not take control of the computer": "Der Computer konnte nicht übernommen werden",
  "Stop the bot first": "Stoppe zuerst den Bot",
  "Stop teaching first": "Beende zuerst das Anlernen",
  "Other Team bots are still using this computer": "Andere Bots nutzen diesen Computer noch",
  "Open the Tuvi desktop app to use your computer.":
    "Öffne die Tuvi-App auf deinem Computer, um ihn zu nutzen.",
  "Connect that model provider first": "Verbinde zuerst diesen Anbieter",
  "Pick a model for this routine first": "Wähle zuerst ein Modell für diese Routine",
  "That model is not available for this connection":
    "Dieses Modell gibt es bei dieser Verbindung nicht",
  "Unknown model for that provider": "Dieses Modell gibt es bei dieser Verbindung nicht",
  "Connection not found": "Verbindung nicht gefunden",
  "Credential not found": "Zugangsdaten nicht gefunden",
  "Ticket not found": "Anfrage nicht gefunden",
  "Credential was not saved": "Die Zugangsdaten wurden nicht gespeichert",
  "Variable was not saved": "Die Zugangsdaten wurden nicht gespeichert",
  "Could not load a supported plugin from this repository":
    "Unter dieser Adresse lässt sich kein Plugin lesen.",
  "Could not preview a supported plugin from this repository":
    "Unter dieser Adresse lässt sich kein Plugin lesen.",
  "Plugin has no supported skills or MCP servers":
    "Dieses Plugin enthält nichts, was Tuvi nutzen kann",
  "This plugin has no skills or MCP servers": "Dieses Plugin enthält nichts, was Tuvi nutzen kann",
  "Plugin is not installed": "Das ist nicht mehr installiert",
  "Plugin or skill is already installed": "Das ist schon installiert",
  "This plugin is already installed": "Das ist schon installiert",
  "This plugin would only install in part":
    "Von diesem Plugin ließe sich nur ein Teil installieren",
  "Enter an API key.": "Gib einen API-Schlüssel ein.",
  "file is not a text file": "Für diesen Dateityp gibt es keine Vorschau.",
  "file is too large to preview": "Die Datei ist zu groß für eine Vorschau",
  "Integration provider is not configured":
    "Diese Verbindung ist auf dem Server nicht eingerichtet",
  "Not a web link.": "Das ist kein Link ins Web.",
  "Not available.": "Das gibt es hier nicht.",
  "Support is not enabled": "Auf diesem Server gibt es keinen Support",
  "Pick a bot in the space this Slack workspace is connected to.":
    "Wähle einen Bot aus dem Bereich, mit dem Slack verbunden ist.",
  "That bot is already linked to a chat app; unlink it first.":
    "Dieser Bot ist schon mit einer Chat-App verbunden. Trenne sie zuerst.",
  "That bot is already linked to a chat app.":
    "Dieser Bot ist schon mit einer Chat-App verbunden. Trenne sie zuerst.",
  "Recording is empty.": "Die Aufnahme lässt sich nicht verwenden. Nimm sie neu auf.",
  "Recording is not valid audio.": "Die Aufnahme lässt sich nicht verwenden. Nimm sie neu auf.",
  "That recording is empty or too large.":
    "Die Aufnahme lässt sich nicht verwenden. Nimm sie neu auf.",
  "This voice provider does not transcribe audio. Use on-device dictation instead.":
    "Dieser Sprachanbieter kann nur sprechen. Diktiere über die Tastatur deines Telefons.",
  "That speech model id is not valid.": "Dieses Modell für die Sprachausgabe gibt es nicht.",
  "That utterance is too long to speak.": "Das ist zu lang zum Vorlesen.",
  "This call is no longer ringing.": "Dieser Anruf ist schon vorbei.",
  "Run time must be in the future.": "Der Zeitpunkt ist schon vorbei.",
  "This one-shot already ran.": "Diese Routine ist schon gelaufen.",
  "Sign-in has not finished yet.": "Die Anmeldung ist noch nicht fertig.",
  "That code is not right or has expired.": "Der Code stimmt nicht oder ist abgelaufen.",
  "Skill content must be at most 100000 characters.":
    "Eine Fähigkeit darf höchstens 100.000 Zeichen haben.",
  "Skill is not editable yet": "Diese Fähigkeit lässt sich noch nicht bearbeiten",
  "This account is suspended.": "Dieses Konto ist gesperrt.",
  "Enter an address such as https://example.com": "Gib eine Adresse wie https://example.com ein",
  "Leave the user name and password out of the address.":
    "Lass Benutzername und Passwort in der Adresse weg.",
  "The instructions changed meanwhile": "Die Anweisungen haben sich inzwischen geändert",
  "The members changed meanwhile": "Die Mitglieder haben sich inzwischen geändert",
  "The server offers no sign-in.": "Der Server bietet keine Anmeldung an.",
  "No app opens this link.": "Keine App öffnet diesen Link.",
  "Skill name must be at most 80 characters.":
    "Der Name einer Fähigkeit darf höchstens 80 Zeichen haben.",
  "Skill description must be at most 2000 characters.":
    "Die Beschreibung einer Fähigkeit darf höchstens 2000 Zeichen haben.",
  "Move your unsent messages?": "Nicht gesendete Nachrichten mitnehmen?",
  "Messages and drafts for the server {from} are still on this device. You can move them to {to}.":
    "Auf diesem Gerät liegen noch Nachrichten und Entwürfe für den Server {from}. Du kannst sie zu {to} mitnehmen.",
  "Leave them": "Dort lassen",
  Move: "Mitnehmen",
  "This email already has an account. Sign in the way you did before.":
    "Zu dieser E-Mail-Adresse gibt es schon ein Konto. Melde dich so an wie bisher.",
  "Confirm your email address at the other service first.":
    "Bestätige zuerst deine E-Mail-Adresse bei dem anderen Dienst.",
  "The sign-in was not completed. Try again.":
    "Die Anmeldung wurde nicht abgeschlossen. Versuche es noch einmal.",
  "Somebody else on Tuvi already uses that account. Choose another one.":
    "Dieses Konto nutzt bei Tuvi schon jemand anderes. Wähle ein anderes.",
  "The email addresses differ. Sign in there with the one of this account.":
    "Die E-Mail-Adressen stimmen nicht überein. Melde dich dort mit der Adresse dieses Kontos an.",
  "The other service did not share your email address. Allow that there.":
    "Der andere Dienst hat deine E-Mail-Adresse nicht weitergegeben. Erlaube es dort.",
  "The other service did not let you in. Try again or choose another way.":
    "Der andere Dienst hat dich nicht angemeldet. Versuche es noch einmal oder wähle einen anderen Weg.",
  "That was another account. Sign in again with the one you use here.":
    "Das war ein anderes Konto. Melde dich noch einmal mit dem an, das du hier nutzt.",
};
