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
  "Sign in again": "Opnieuw inloggen",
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
  "Your voice provider is out of credit.": "Je stemaanbieder heeft geen tegoed meer.",
  "Your voice provider key was rejected.": "De sleutel van je stemaanbieder is geweigerd.",
  "Could not save your sign-in on this device. Try again.":
    "Je sessie kon niet op dit apparaat worden opgeslagen. Probeer het opnieuw.",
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
    "Je kunt dit uitzetten via Account → Gegevens delen met AI.",
  "Share data with {name}?": "Gegevens delen met {name}?",
  "Not now": "Niet nu",
  "Privacy policy": "Privacybeleid",
  Allow: "Toestaan",
  "Update your server to use AI data sharing in this mobile version.":
    "Werk je server bij om in deze mobiele versie gegevens met AI te delen.",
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
  "Could not save the server URL": "Het serveradres kon niet worden opgeslagen",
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
  "Wrong email or password": "E-mailadres of wachtwoord klopt niet",
  "Wrong password": "Het wachtwoord klopt niet",
  "Password must be {min} characters or more": "Het wachtwoord moet minstens {min} tekens hebben",
  "This email already has an account. Sign in instead.":
    "Dit e-mailadres heeft al een account. Log daarmee in.",
  "Message not found": "Bericht niet gevonden",
  "Bot not found": "Bot niet gevonden",
  "File not found.": "Bestand niet gevonden.",
  "This prompt is no longer awaiting an answer": "Deze vraag wacht niet meer op een antwoord",
  "Too many messages. Try again later.": "Te veel berichten. Probeer het later opnieuw.",
  "You are sending too fast. Try again in a moment.": "Dat gaat te snel. Probeer het zo opnieuw.",
  "A skill with that name already exists.": "Er is al een skill met die naam.",
  "Review AI data sharing in Account settings before continuing.":
    "Bekijk eerst bij Account het delen van gegevens met AI.",
  "The tools finished, but the model did not write a final answer. Rephrase the request and try again.":
    "De tools zijn klaar, maar het model schreef geen antwoord. Formuleer je vraag anders en probeer het opnieuw.",
  "The model did not run the approved action. Try again.":
    "Het model voerde de goedgekeurde actie niet uit. Probeer het opnieuw.",
  "Too many computer requests. Try again later.":
    "Te veel verzoeken aan de computer. Probeer het later opnieuw.",
  "Stopped. This stayed queued without starting.": "Gestopt. Dit kwam niet uit de wachtrij.",
  "Stopped. This was still waiting for an answer.": "Gestopt. Dit wachtte nog op een antwoord.",
  "Stopped. This was still waiting for you on the screen.":
    "Gestopt. Je was nog nodig op het scherm.",
  "A plugin skill name is already in use":
    "Er is al een skill met de naam van een skill uit de plug-in",
  "AI data sharing changed. Review it again.":
    "Het delen van gegevens met AI is gewijzigd. Bekijk het opnieuw.",
  "Admins only": "Alleen voor beheerders",
  "Owner or admin only": "Alleen voor beheerders",
  "An MCP server with that name already exists.": "Er is al een MCP-server met die naam.",
  "Changed or already reviewed. Reload to see it.": "Dit is intussen gewijzigd of al afgehandeld.",
  "Choose a space": "Kies een space",
  "Computer control changed; try again": "Dit is intussen gewijzigd. Probeer het opnieuw.",
  "Integration credentials changed; retry.": "Dit is intussen gewijzigd. Probeer het opnieuw.",
  "MCP credentials changed; retry": "Dit is intussen gewijzigd. Probeer het opnieuw.",
  "Model credentials changed; retry.": "Dit is intussen gewijzigd. Probeer het opnieuw.",
  "Model preferences changed; retry.": "Dit is intussen gewijzigd. Probeer het opnieuw.",
  "Routine changed; retry.": "Dit is intussen gewijzigd. Probeer het opnieuw.",
  "Plugin changed. Reload and try again": "Dit is intussen gewijzigd. Probeer het opnieuw.",
  "Plugin content changed; preview and confirm again":
    "De plug-in is intussen gewijzigd. Bekijk hem opnieuw.",
  "Computer no longer exists": "Deze computer bestaat niet meer",
  "computer must be running": "Start eerst de computer",
  "Start the computer first.": "Start eerst de computer.",
  "Take control first.": "Neem eerst de computer over.",
  "Release the computer first": "Geef eerst de computer terug",
  "Could not take control of the computer": "De computer kon niet worden overgenomen",
  "Stop the bot first": "Stop eerst de bot",
  "Stop teaching first": "Stop eerst met aanleren",
  "Other Team bots are still using this computer": "Andere bots gebruiken deze computer nog",
  "Open the Tuvi desktop app to use your computer.":
    "Open de Tuvi-app op je computer om hem te gebruiken.",
  "Connect that model provider first": "Verbind eerst deze aanbieder",
  "Pick a model for this routine first": "Kies eerst een model voor deze routine",
  "That model is not available for this connection":
    "Dit model is niet beschikbaar via deze verbinding",
  "Unknown model for that provider": "Dit model is niet beschikbaar via deze verbinding",
  "Connection not found": "Verbinding niet gevonden",
  "Credential not found": "Inloggegevens niet gevonden",
  "Ticket not found": "Vraag niet gevonden",
  "Credential was not saved": "De inloggegevens zijn niet opgeslagen",
  "Variable was not saved": "De inloggegevens zijn niet opgeslagen",
  "Could not load a supported plugin from this repository":
    "Op dit adres is geen plug-in te lezen.",
  "Could not preview a supported plugin from this repository":
    "Op dit adres is geen plug-in te lezen.",
  "Plugin has no supported skills or MCP servers":
    "Deze plug-in bevat niets wat Tuvi kan gebruiken",
  "This plugin has no skills or MCP servers": "Deze plug-in bevat niets wat Tuvi kan gebruiken",
  "Plugin is not installed": "Dit is niet meer geïnstalleerd",
  "Plugin or skill is already installed": "Dit is al geïnstalleerd",
  "This plugin is already installed": "Dit is al geïnstalleerd",
  "This plugin would only install in part": "Deze plug-in kan maar deels worden geïnstalleerd",
  "Enter an API key.": "Voer een API-sleutel in.",
  "file is not a text file": "Geen voorbeeld voor dit bestandstype.",
  "file is too large to preview": "Het bestand is te groot voor een voorbeeld",
  "Integration provider is not configured": "Deze verbinding is niet ingesteld op de server",
  "Not a web link.": "Dit is geen weblink.",
  "Not available.": "Hier niet beschikbaar.",
  "Support is not enabled": "Deze server biedt geen support",
  "Pick a bot in the space this Slack workspace is connected to.":
    "Kies een bot uit de space waarmee Slack is verbonden.",
  "That bot is already linked to a chat app; unlink it first.":
    "Deze bot is al aan een chatapp gekoppeld. Ontkoppel die eerst.",
  "That bot is already linked to a chat app.":
    "Deze bot is al aan een chatapp gekoppeld. Ontkoppel die eerst.",
  "Recording is empty.": "De opname is niet bruikbaar. Neem opnieuw op.",
  "Recording is not valid audio.": "De opname is niet bruikbaar. Neem opnieuw op.",
  "That recording is empty or too large.": "De opname is niet bruikbaar. Neem opnieuw op.",
  "This voice provider does not transcribe audio. Use on-device dictation instead.":
    "Deze stemaanbieder kan alleen spreken. Dicteer via het toetsenbord van je telefoon.",
  "That speech model id is not valid.": "Dit spraakmodel bestaat niet.",
  "That utterance is too long to speak.": "Dit is te lang om voor te lezen.",
  "This call is no longer ringing.": "Dit gesprek is al voorbij.",
  "Run time must be in the future.": "Dat tijdstip is al voorbij.",
  "This one-shot already ran.": "Deze routine is al uitgevoerd.",
  "Sign-in has not finished yet.": "Het inloggen is nog niet klaar.",
  "That code is not right or has expired.": "De code klopt niet of is verlopen.",
  "Skill content must be at most 100000 characters.":
    "Een skill mag hoogstens 100.000 tekens hebben.",
  "Skill is not editable yet": "Deze skill kan nog niet worden bewerkt",
  "This account is suspended.": "Dit account is geblokkeerd.",
  "Enter an address such as https://example.com": "Voer een adres in zoals https://example.com",
  "Leave the user name and password out of the address.":
    "Laat gebruikersnaam en wachtwoord weg uit het adres.",
  "The instructions changed meanwhile": "De instructies zijn intussen gewijzigd",
  "The members changed meanwhile": "De leden zijn intussen gewijzigd",
  "The server offers no sign-in.": "De server biedt geen inlogmogelijkheid.",
  "No app opens this link.": "Geen enkele app opent deze link.",
  "Skill name must be at most 80 characters.":
    "De naam van een skill mag hoogstens 80 tekens hebben.",
  "Skill description must be at most 2000 characters.":
    "De beschrijving van een skill mag hoogstens 2000 tekens hebben.",
  "Move your unsent messages?": "Niet-verzonden berichten meenemen?",
  "Messages and drafts for the server {from} are still on this device. You can move them to {to}.":
    "Op dit apparaat staan nog berichten en concepten voor de server {from}. Je kunt ze meenemen naar {to}.",
  "Leave them": "Laten staan",
  Move: "Meenemen",
  "This email already has an account. Sign in the way you did before.":
    "Dit e-mailadres heeft al een account. Log in zoals je eerder deed.",
  "Confirm your email address at the other service first.":
    "Bevestig eerst je e-mailadres bij de andere dienst.",
  "The sign-in was not completed. Try again.":
    "Het inloggen is niet voltooid. Probeer het opnieuw.",
  "Somebody else on Tuvi already uses that account. Choose another one.":
    "Iemand anders gebruikt dat account al bij Tuvi. Kies een ander.",
  "The email addresses differ. Sign in there with the one of this account.":
    "De e-mailadressen verschillen. Log daar in met het adres van dit account.",
  "The other service did not share your email address. Allow that there.":
    "De andere dienst heeft je e-mailadres niet gedeeld. Sta dat daar toe.",
  "The other service did not let you in. Try again or choose another way.":
    "De andere dienst heeft je niet toegelaten. Probeer het opnieuw of kies een andere manier.",
  "That was another account. Sign in again with the one you use here.":
    "Dat was een ander account. Log opnieuw in met het account dat je hier gebruikt.",
};
