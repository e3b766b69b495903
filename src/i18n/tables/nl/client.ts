export default {
  "Could not update name": "Naam kon niet worden gewijzigd",
  "Could not change password": "Wachtwoord kon niet worden gewijzigd",
  "Could not delete account": "Account kon niet worden verwijderd",
  "Could not clear the local session": "Lokale sessie kon niet worden gewist",
  "Could not load sign-in options": "Inlogopties konden niet worden geladen",
  "Could not continue": "Doorgaan is niet gelukt",
  "Sign-up did not return a session": "De registratie leverde geen sessie op",
  "Sign-in did not return a session": "Het inloggen leverde geen sessie op",
  "Sign-up is by invitation for now": "Registreren kan voorlopig alleen op uitnodiging",
  "Create your account at {address}, then sign in here":
    "Maak je account aan op {address} en log daarna hier in",
  "Too many sign-ups from this network. Try again later.":
    "Te veel registraties vanaf dit netwerk. Probeer het later opnieuw.",
  "Sign-up is busy right now. Try again later or use an invitation.":
    "Het is nu druk met registraties. Probeer het later of gebruik een uitnodiging.",
  "Sign-up is paused for now. Try again later.":
    "Registreren is tijdelijk gestopt. Probeer het later opnieuw.",
  "Update the app to create an account": "Werk de app bij om een account te maken",
  "Could not send reset email": "E-mail voor herstel kon niet worden verstuurd",
  "Could not load integrations": "Integraties konden niet worden geladen",
  "Something went wrong. Try again.": "Er ging iets mis. Probeer het opnieuw.",
  "Enter a valid email": "Voer een geldig e-mailadres in",
  "Enter a password": "Voer een wachtwoord in",
  "SSO is temporarily unavailable. Try again.":
    "SSO is tijdelijk niet beschikbaar. Probeer het opnieuw.",
  "Sign in to your existing account to link SSO":
    "Log in op je bestaande account om SSO te koppelen",
  "Registration is closed": "Registratie is gesloten",
  "Email is not allowed to register": "Dit e-mailadres mag zich niet registreren",
  "Email verification required": "E-mailverificatie vereist",
  "Sign in again": "Log opnieuw in",
  "Password sign-in is turned off on this server":
    "Inloggen met wachtwoord staat uit op deze server",
  "Password must be {max} characters or fewer": "Het wachtwoord mag maximaal {max} tekens hebben",
  "Invalid code": "Ongeldige code",
  "Request a new code": "Vraag een nieuwe code aan",
  "Too many attempts. Try again in a few minutes.":
    "Te veel pogingen. Probeer het over een paar minuten opnieuw.",
  "Could not reach the server": "De server is niet bereikbaar",
  "The server had a problem. Try again in a moment.":
    "De server had een probleem. Probeer het zo opnieuw.",
  "This app needs its own sign-in setup to connect.":
    "Deze app heeft een eigen inloginstelling nodig om te verbinden.",
  "Needs an OAuth client ID": "Heeft een OAuth-client-ID nodig",
  "The computer is busy. Try again in a moment.": "De computer is bezet. Probeer het zo opnieuw.",
  "Allow AI data sharing to continue.": "Sta het delen van gegevens met AI toe om door te gaan.",
  "Your voice provider is out of credit.": "Je spraakprovider heeft geen tegoed meer.",
  "Your voice provider key was rejected.": "De sleutel van je spraakprovider is geweigerd.",
  "Could not save your sign-in on this device. Try again.":
    "Je aanmelding kon niet op dit apparaat worden bewaard. Probeer het opnieuw.",
  Bot: "Bot",
  Group: "Groep",
  Space: "Space",
  Chats: "Chats",
  Routine: "Routine",
  Member: "Lid",
  subagent: "subagent",
  Owner: "Eigenaar",
  "Android blocked notifications.": "Android heeft meldingen geblokkeerd.",
  "Too many unsent messages": "Te veel niet-verzonden berichten",
  "Failed to send message": "Bericht kon niet worden verzonden",
  "Add an AI model to keep chatting": "Voeg een AI-model toe om verder te chatten",
  "Not Now": "Niet nu",
  "You can turn this off in Account → AI data sharing.":
    "Je kunt dit uitzetten via Account → AI-gegevens delen.",
  "Share data with {name}?": "Gegevens delen met {name}?",
  "Not now": "Niet nu",
  "Privacy policy": "Privacybeleid",
  Allow: "Toestaan",
  "Update your server to use AI data sharing in this mobile version.":
    "Werk je server bij om AI-gegevens te delen in deze mobiele versie.",
  "The server changed while starting the request": "De server is gewijzigd tijdens het verzoek",
  "Enter a server URL": "Voer een serveradres in",
  "That doesn’t look like a URL": "Dat lijkt niet op een URL",
  "Use an http or https URL": "Gebruik een http- of https-URL",
  "That URL is missing a host": "In die URL ontbreekt een host",
  "Public servers need https://. HTTP only works on your local network.":
    "Openbare servers vereisen https://. HTTP werkt alleen op je lokale netwerk.",
  "Public servers need https://": "Openbare servers vereisen https://",
  "That URL did not look like a Tuvi server": "Dat lijkt geen Tuvi-server te zijn",
  "Could not reach that server": "Die server is niet bereikbaar",
  "Could not clear the previous server session":
    "De sessie van de vorige server kon niet worden gewist",
  "Could not save the server URL": "Het serveradres kon niet worden bewaard",
  "Could not clear the custom server URL": "Het eigen serveradres kon niet worden gewist",
  "Messages, chat history, bot instructions, memories, attachments, screenshots and connected-app content are sent to run your bots, including routines.":
    "Berichten, chatgeschiedenis, botinstructies, herinneringen, bijlagen, schermafbeeldingen en inhoud van gekoppelde apps worden verstuurd om je bots uit te voeren, ook routines.",
  "Your recordings are sent for transcription, and text you play is sent to generate speech.":
    "Je opnamen worden verstuurd voor transcriptie en tekst die je afspeelt om spraak te maken.",
  "Conversation summaries, memories, searches and bot and Space IDs are sent to store and recall context.":
    "Gesprekssamenvattingen, herinneringen, zoekopdrachten en bot- en space-ID's worden verstuurd om context op te slaan en terug te halen.",
  "This model cannot read images. Choose a model that supports images.":
    "Dit model kan geen afbeeldingen lezen. Kies een model dat afbeeldingen ondersteunt.",
  "Image input is not configured for this model.":
    "Afbeeldingsinvoer is niet ingesteld voor dit model.",
  "Messaged {peer}": "Bericht aan {peer}",
  "Message from {peer}": "Bericht van {peer}",
};
