export default {
  "Tuvi is temporarily unavailable. Try again in a few minutes.":
    "Tuvi is tijdelijk niet beschikbaar. Probeer het over een paar minuten opnieuw.",
  "Connect a model in Settings before running bots.":
    "Verbind een model in Instellingen voordat je bots laat werken.",
  "This bot has no computer. Choose one in its settings and try again.":
    "Deze bot heeft geen computer. Kies er een in zijn instellingen en probeer het opnieuw.",
  "This run stopped several times while working and was ended. Send your message again to retry.":
    "Deze run is tijdens het werk meerdere keren gestopt en beëindigd. Stuur je bericht opnieuw om het nog eens te proberen.",
  "The model provider returned an error.": "De modelaanbieder gaf een fout terug.",
  "The model hit its output limit before finishing its reply.":
    "Het model bereikte zijn uitvoerlimiet voordat het antwoord af was.",
  "This connection's request limit is too small. Choose another model.":
    "De verzoeklimiet van deze verbinding is te klein. Kies een ander model.",
  "This model's context window is too small. Choose another model.":
    "Het contextvenster van dit model is te klein. Kies een ander model.",
  "{provider} key hit its limit.": "{provider}: limiet van de sleutel bereikt.",
  "{provider} key hit its daily limit.": "{provider}: daglimiet van de sleutel bereikt.",
  "{provider} key hit its weekly limit.": "{provider}: weeklimiet van de sleutel bereikt.",
  "{provider} key hit its monthly limit.": "{provider}: maandlimiet van de sleutel bereikt.",
  "{provider} reached its credit limit.": "{provider}: tegoedlimiet bereikt.",
  "{provider} reached its daily credit limit.": "{provider}: dagelijkse tegoedlimiet bereikt.",
  "{provider} reached its weekly credit limit.": "{provider}: wekelijkse tegoedlimiet bereikt.",
  "{provider} reached its monthly credit limit.": "{provider}: maandelijkse tegoedlimiet bereikt.",
  "{provider} reached its spending limit.": "{provider}: uitgavenlimiet bereikt.",
  "{provider} reached its daily spending limit.": "{provider}: dagelijkse uitgavenlimiet bereikt.",
  "{provider} reached its weekly spending limit.": "{provider}: wekelijkse uitgavenlimiet bereikt.",
  "{provider} reached its monthly spending limit.":
    "{provider}: maandelijkse uitgavenlimiet bereikt.",
  "{provider} rejected the API key. Check your connection settings.":
    "{provider} weigerde de API-sleutel. Controleer de instellingen van de verbinding.",
  "{provider} is rate limiting requests. Try again shortly.":
    "{provider} beperkt het aantal verzoeken. Probeer het zo opnieuw.",
  "This conversation is too long for the model. Retrying won't help. Start a new chat or shorten your message.":
    "Dit gesprek is te lang voor het model. Opnieuw proberen helpt niet. Begin een nieuwe chat of maak je bericht korter.",
  "{provider} denied access to this model.": "{provider} weigerde toegang tot dit model.",
  "{provider} can't run this model.": "{provider} kan dit model niet uitvoeren.",
  "{provider} is overloaded right now. Try again in a moment.":
    "{provider} is nu overbelast. Probeer het zo opnieuw.",
  "{provider} couldn't be reached. Check that it's running.":
    "{provider} is niet bereikbaar. Controleer of de dienst draait.",
  "{provider} took too long to respond. Try again.":
    "{provider} deed te lang over een antwoord. Probeer het opnieuw.",
  "The model returned an unusable response. Try again.":
    "Het model gaf een onbruikbaar antwoord. Probeer het opnieuw.",
  "{summary} Resets {date}.": "{summary} Wordt vernieuwd op {date}.",
  "{summary} No backup model was usable for this request.":
    "{summary} Geen reservemodel was bruikbaar voor dit verzoek.",
  "{summary} Backup models failed or were unavailable for this request.":
    "{summary} Reservemodellen mislukten of waren niet beschikbaar voor dit verzoek.",
  "{summary} Your backup models also failed.": "{summary} Je reservemodellen mislukten ook.",
  "One-time": "Eenmalig",
  "Every hour": "Elk uur",
  "Every minute": "Elke minuut",
  Cron: "Cron",
  "Every day": "Elke dag",
  Weekdays: "Doordeweeks",
  Weekends: "In het weekend",
  "Every Monday": "Elke maandag",
  Monthly: "Elke maand",
  Sunday: "zondag",
  Monday: "maandag",
  Tuesday: "dinsdag",
  Wednesday: "woensdag",
  Thursday: "donderdag",
  Friday: "vrijdag",
  Saturday: "zaterdag",
  minute: "minuut",
  hour: "uur",
  day: "dag",
  minutes: "minuten",
  days: "dagen",
  "every {n} {unit}": "elke {n} {unit}",
  "{n} {unit}": "{n} {unit}",
  "at {time}": "om {time}",
  "on the 1st at {time}": "op de 1e om {time}",
  "on day {day} at {time}": "op dag {day} om {time}",
  "Every hour at :{minute}": "Elk uur op minuut {minute}",
  "Every {n} hours at :{minute}": "Elke {n} uur op minuut {minute}",
  "{from} to {to}": "Van {from} t/m {to}",
  "Every {day}": "Elke {day}",
  "Every {days} and {last}": "Elke {days} en {last}",
};
