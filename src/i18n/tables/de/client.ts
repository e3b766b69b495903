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
  "Something went wrong. Try again.": "Etwas ist schiefgelaufen. Versuche es erneut.",
  "Enter a valid email": "Gib eine gültige E-Mail-Adresse ein",
  "Enter a password": "Gib ein Passwort ein",
  "SSO is temporarily unavailable. Try again.":
    "SSO ist vorübergehend nicht verfügbar. Versuche es erneut.",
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
    "Die Anmeldung konnte auf diesem Gerät nicht gespeichert werden. Versuche es erneut.",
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
  "Privacy policy": "Datenschutzerklärung",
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
  "Tuvi not found": "Bot nicht gefunden",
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
};
