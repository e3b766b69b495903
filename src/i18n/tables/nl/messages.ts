export default {
  Copied: "Gekopieerd",
  "Copy code": "Code kopiëren",
  Copy: "Kopiëren",
  "Change model": "Model wijzigen",
  "Replace key": "Sleutel vervangen",
  "Add Model": "Model toevoegen",
  "Model provider": "Modelaanbieder",
  Status: "Status",
  "Provider message": "Bericht van de aanbieder",
  Limit: "Limiet",
  Resets: "Wordt hersteld",
  "Technical details": "Technische details",
  "This bot's reply stopped at its key's usage limit. Your own key has its own limits.":
    "Het antwoord van deze bot stopte bij de gebruikslimiet van zijn sleutel. Je eigen sleutel heeft eigen limieten.",
  "This bot's reply stopped at its key's daily limit. Your own key has its own limits.":
    "Het antwoord van deze bot stopte bij de daglimiet van zijn sleutel. Je eigen sleutel heeft eigen limieten.",
  "This bot's reply stopped at its key's weekly limit. Your own key has its own limits.":
    "Het antwoord van deze bot stopte bij de weeklimiet van zijn sleutel. Je eigen sleutel heeft eigen limieten.",
  "This bot's reply stopped at its key's monthly limit. Your own key has its own limits.":
    "Het antwoord van deze bot stopte bij de maandlimiet van zijn sleutel. Je eigen sleutel heeft eigen limieten.",
  "The bot couldn't reply because its provider's usage limit was reached.":
    "De bot kon niet antwoorden omdat de gebruikslimiet van de aanbieder is bereikt.",
  "The bot couldn't reply because its provider's daily limit was reached.":
    "De bot kon niet antwoorden omdat de daglimiet van de aanbieder is bereikt.",
  "The bot couldn't reply because its provider's weekly limit was reached.":
    "De bot kon niet antwoorden omdat de weeklimiet van de aanbieder is bereikt.",
  "The bot couldn't reply because its provider's monthly limit was reached.":
    "De bot kon niet antwoorden omdat de maandlimiet van de aanbieder is bereikt.",
  "The provider received too many requests to answer this bot.":
    "De aanbieder kreeg te veel verzoeken om deze bot te beantwoorden.",
  "The provider refused the key this bot used for its reply.":
    "De aanbieder weigerde de sleutel die deze bot voor zijn antwoord gebruikte.",
  "The provider couldn't serve the model selected for this bot.":
    "De aanbieder kon het voor deze bot gekozen model niet leveren.",
  "The bot couldn't finish its reply. Technical details includes the reported error.":
    "De bot kon zijn antwoord niet afmaken. De gemelde fout staat bij de technische details.",
};
