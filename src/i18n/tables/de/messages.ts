export default {
  Copied: "Kopiert",
  "Copy code": "Code kopieren",
  Copy: "Kopieren",
  "Change model": "Modell wechseln",
  "Replace key": "Schlüssel ersetzen",
  "Add Model": "Modell hinzufügen",
  "Model provider": "Modellanbieter",
  Status: "Status",
  "Provider message": "Meldung des Anbieters",
  Limit: "Limit",
  Resets: "Zurücksetzung",
  "Technical details": "Technische Details",
  "This bot's reply stopped at its key's usage limit. Your own key has its own limits.":
    "Die Antwort dieses Bots endete am Nutzungslimit seines Schlüssels. Dein eigener Schlüssel hat eigene Limits.",
  "This bot's reply stopped at its key's daily limit. Your own key has its own limits.":
    "Die Antwort dieses Bots endete am Tageslimit seines Schlüssels. Dein eigener Schlüssel hat eigene Limits.",
  "This bot's reply stopped at its key's weekly limit. Your own key has its own limits.":
    "Die Antwort dieses Bots endete am Wochenlimit seines Schlüssels. Dein eigener Schlüssel hat eigene Limits.",
  "This bot's reply stopped at its key's monthly limit. Your own key has its own limits.":
    "Die Antwort dieses Bots endete am Monatslimit seines Schlüssels. Dein eigener Schlüssel hat eigene Limits.",
  "The bot couldn't reply because its provider's usage limit was reached.":
    "Der Bot konnte nicht antworten, weil das Nutzungslimit seines Anbieters erreicht ist.",
  "The bot couldn't reply because its provider's daily limit was reached.":
    "Der Bot konnte nicht antworten, weil das Tageslimit seines Anbieters erreicht ist.",
  "The bot couldn't reply because its provider's weekly limit was reached.":
    "Der Bot konnte nicht antworten, weil das Wochenlimit seines Anbieters erreicht ist.",
  "The bot couldn't reply because its provider's monthly limit was reached.":
    "Der Bot konnte nicht antworten, weil das Monatslimit seines Anbieters erreicht ist.",
  "The provider received too many requests to answer this bot.":
    "Der Anbieter hat zu viele Anfragen erhalten, um diesem Bot zu antworten.",
  "The provider refused the key this bot used for its reply.":
    "Der Anbieter hat den Schlüssel abgelehnt, den dieser Bot für seine Antwort verwendet hat.",
  "The provider couldn't serve the model selected for this bot.":
    "Der Anbieter konnte das für diesen Bot gewählte Modell nicht bereitstellen.",
  "The bot couldn't finish its reply. Technical details includes the reported error.":
    "Der Bot konnte seine Antwort nicht beenden. Den gemeldeten Fehler findest du unter „Technische Details“.",
};
