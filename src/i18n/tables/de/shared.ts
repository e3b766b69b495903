export default {
  "Tuvi is temporarily unavailable. Try again in a few minutes.":
    "Tuvi ist vorübergehend nicht verfügbar. Versuche es in ein paar Minuten noch einmal.",
  "Connect a model in Settings before running bots.":
    "Verbinde in den Einstellungen ein Modell, bevor du Bots arbeiten lässt.",
  "This bot has no computer. Choose one in its settings and try again.":
    "Dieser Bot hat keinen Computer. Wähle in seinen Einstellungen einen aus und versuche es noch einmal.",
  "This run stopped several times while working and was ended. Send your message again to retry.":
    "Dieser Lauf ist bei der Arbeit mehrmals abgebrochen und wurde beendet. Sende deine Nachricht noch einmal.",
  "The model provider returned an error.": "Der Modellanbieter hat einen Fehler gemeldet.",
  "The model hit its output limit before finishing its reply.":
    "Das Modell hat sein Ausgabelimit erreicht, bevor die Antwort fertig war.",
  "This connection's request limit is too small. Choose another model.":
    "Das Anfragelimit dieser Verbindung ist zu klein. Wähle ein anderes Modell.",
  "This model's context window is too small. Choose another model.":
    "Das Kontextfenster dieses Modells ist zu klein. Wähle ein anderes Modell.",
  "{provider} key hit its limit.": "{provider} meldet: Limit des Schlüssels erreicht.",
  "{provider} key hit its daily limit.": "{provider} meldet: Tageslimit des Schlüssels erreicht.",
  "{provider} key hit its weekly limit.": "{provider} meldet: Wochenlimit des Schlüssels erreicht.",
  "{provider} key hit its monthly limit.":
    "{provider} meldet: Monatslimit des Schlüssels erreicht.",
  "{provider} reached its credit limit.": "{provider} meldet: Guthabenlimit erreicht.",
  "{provider} reached its daily credit limit.":
    "{provider} meldet: Tageslimit für Guthaben erreicht.",
  "{provider} reached its weekly credit limit.":
    "{provider} meldet: Wochenlimit für Guthaben erreicht.",
  "{provider} reached its monthly credit limit.":
    "{provider} meldet: Monatslimit für Guthaben erreicht.",
  "{provider} reached its spending limit.": "{provider} meldet: Ausgabenlimit erreicht.",
  "{provider} reached its daily spending limit.":
    "{provider} meldet: Tageslimit für Ausgaben erreicht.",
  "{provider} reached its weekly spending limit.":
    "{provider} meldet: Wochenlimit für Ausgaben erreicht.",
  "{provider} reached its monthly spending limit.":
    "{provider} meldet: Monatslimit für Ausgaben erreicht.",
  "{provider} rejected the API key. Check your connection settings.":
    "{provider} hat den API-Schlüssel abgelehnt. Prüfe die Einstellungen der Verbindung.",
  "{provider} is rate limiting requests. Try again shortly.":
    "{provider} begrenzt gerade die Anfragen. Versuche es gleich noch einmal.",
  "This conversation is too long for the model. Retrying won't help. Start a new chat or shorten your message.":
    "Diese Unterhaltung ist zu lang für das Modell. Ein neuer Versuch hilft nicht. Beginne einen neuen Chat oder kürze deine Nachricht.",
  "{provider} denied access to this model.":
    "{provider} hat den Zugriff auf dieses Modell verweigert.",
  "{provider} can't run this model.": "{provider} kann dieses Modell nicht ausführen.",
  "{provider} is overloaded right now. Try again in a moment.":
    "{provider} ist gerade überlastet. Versuche es gleich noch einmal.",
  "{provider} couldn't be reached. Check that it's running.":
    "{provider} ist nicht erreichbar. Prüfe, ob der Dienst läuft.",
  "{provider} took too long to respond. Try again.":
    "{provider} hat zu lange nicht geantwortet. Versuche es noch einmal.",
  "The model returned an unusable response. Try again.":
    "Das Modell hat eine unbrauchbare Antwort gegeben. Versuche es noch einmal.",
  "{summary} Resets {date}.": "{summary} Wird am {date} zurückgesetzt.",
  "{summary} No backup model was usable for this request.":
    "{summary} Für diese Anfrage war kein Ersatzmodell verwendbar.",
  "{summary} Backup models failed or were unavailable for this request.":
    "{summary} Ersatzmodelle sind gescheitert oder waren für diese Anfrage nicht verfügbar.",
  "{summary} Your backup models also failed.":
    "{summary} Deine Ersatzmodelle sind auch gescheitert.",
  "One-time": "Einmalig",
  "Every hour": "Jede Stunde",
  "Every minute": "Jede Minute",
  Cron: "Cron",
  "Every day": "Jeden Tag",
  Weekdays: "Montag bis Freitag",
  Weekends: "Am Wochenende",
  "Every Monday": "Jeden Montag",
  Monthly: "Jeden Monat",
  Sunday: "Sonntag",
  Monday: "Montag",
  Tuesday: "Dienstag",
  Wednesday: "Mittwoch",
  Thursday: "Donnerstag",
  Friday: "Freitag",
  Saturday: "Samstag",
  minute: "Minute",
  hour: "Stunde",
  day: "Tag",
  minutes: "Minuten",
  days: "Tage",
  "every {n} {unit}": "alle {n} {unit}",
  "{n} {unit}": "{n} {unit}",
  "at {time}": "um {time} Uhr",
  "on the 1st at {time}": "am 1. um {time} Uhr",
  "on day {day} at {time}": "am {day}. um {time} Uhr",
  "Every hour at :{minute}": "Jede Stunde zur Minute {minute}",
  "Every {n} hours at :{minute}": "Alle {n} Stunden zur Minute {minute}",
  "{from} to {to}": "{from} bis {to}",
  "Every {day}": "Jeden {day}",
  "Every {days} and {last}": "Jeden {days} und {last}",
};
