export default {
  "Could not update name": "No se pudo actualizar el nombre",
  "Could not change password": "No se pudo cambiar la contraseña",
  "Could not delete account": "No se pudo eliminar la cuenta",
  "Could not clear the local session": "No se pudo borrar la sesión local",
  "Could not load sign-in options": "No se pudieron cargar las opciones de inicio de sesión",
  "Could not continue": "No se pudo continuar",
  "Sign-up did not return a session": "El registro no devolvió una sesión",
  "Sign-in did not return a session": "El inicio de sesión no devolvió una sesión",
  "Sign-up is by invitation for now": "Por ahora el registro es solo por invitación",
  "Create your account at {address}, then sign in here":
    "Crea tu cuenta en {address} y después inicia sesión aquí",
  "Too many sign-ups from this network. Try again later.":
    "Demasiados registros desde esta red. Inténtalo más tarde.",
  "Sign-up is busy right now. Try again later or use an invitation.":
    "El registro está saturado ahora. Inténtalo más tarde o usa una invitación.",
  "Sign-up is paused for now. Try again later.": "El registro está en pausa. Inténtalo más tarde.",
  "Update the app to create an account": "Actualiza la app para crear una cuenta",
  "Could not send reset email": "No se pudo enviar el correo de restablecimiento",
  "Could not load integrations": "No se pudieron cargar las integraciones",
  "Something went wrong. Try again.": "Algo salió mal. Inténtalo de nuevo.",
  "Enter a valid email": "Introduce un correo válido",
  "Enter a password": "Introduce una contraseña",
  "SSO is temporarily unavailable. Try again.":
    "El SSO no está disponible por ahora. Inténtalo de nuevo.",
  "Sign in to your existing account to link SSO":
    "Inicia sesión en tu cuenta existente para vincular el SSO",
  "Registration is closed": "El registro está cerrado",
  "Email is not allowed to register": "Este correo no tiene permiso para registrarse",
  "Email verification required": "Es necesario verificar el correo",
  "Sign in again": "Iniciar sesión de nuevo",
  "Password sign-in is turned off on this server":
    "El inicio con contraseña está desactivado en este servidor",
  "Password must be {max} characters or fewer": "La contraseña debe tener {max} caracteres o menos",
  "Invalid code": "Código no válido",
  "Request a new code": "Solicita un código nuevo",
  "Too many attempts. Try again in a few minutes.":
    "Demasiados intentos. Inténtalo dentro de unos minutos.",
  "Could not reach the server": "No se pudo conectar con el servidor",
  "The server had a problem. Try again in a moment.":
    "El servidor tuvo un problema. Inténtalo en un momento.",
  "This app needs its own sign-in setup to connect.":
    "Esta app necesita su propia configuración de acceso para conectarse.",
  "Needs an OAuth client ID": "Necesita un ID de cliente OAuth",
  "The computer is busy. Try again in a moment.":
    "La computadora está ocupada. Inténtalo en un momento.",
  "Allow AI data sharing to continue.": "Permite compartir datos con la IA para continuar.",
  "Your voice provider is out of credit.": "Tu proveedor de voz no tiene crédito.",
  "Your voice provider key was rejected.": "Se rechazó la clave de tu proveedor de voz.",
  "Could not save your sign-in on this device. Try again.":
    "No se pudo guardar tu sesión en este dispositivo. Inténtalo de nuevo.",
  Bot: "Bot",
  Group: "Grupo",
  Space: "Espacio",
  Chats: "Chats",
  Routine: "Rutina",
  Member: "Miembro",
  subagent: "subagente",
  Owner: "Propietario",
  "Android blocked notifications.": "Android bloqueó las notificaciones.",
  "Too many unsent messages": "Demasiados mensajes sin enviar",
  "Failed to send message": "No se pudo enviar el mensaje",
  "Add an AI model to keep chatting": "Añade un modelo de IA para seguir chateando",
  "Not Now": "Ahora no",
  "You can turn this off in Account → AI data sharing.":
    "Puedes desactivarlo en Cuenta → Compartir datos con IA.",
  "Share data with {name}?": "¿Compartir datos con {name}?",
  "Not now": "Ahora no",
  "Privacy policy": "Política de privacidad",
  Allow: "Permitir",
  "Update your server to use AI data sharing in this mobile version.":
    "Actualiza tu servidor para compartir datos con la IA en esta versión móvil.",
  "The server changed while starting the request": "El servidor cambió al iniciar la solicitud",
  "Enter a server URL": "Introduce la URL de un servidor",
  "That doesn’t look like a URL": "Eso no parece una URL",
  "Use an http or https URL": "Usa una URL http o https",
  "That URL is missing a host": "A esa URL le falta el host",
  "Public servers need https://. HTTP only works on your local network.":
    "Los servidores públicos necesitan https://. HTTP solo funciona en tu red local.",
  "Public servers need https://": "Los servidores públicos necesitan https://",
  "That URL did not look like a Tuvi server": "Esa URL no parece un servidor de Tuvi",
  "Could not reach that server": "No se pudo conectar con ese servidor",
  "Could not clear the previous server session":
    "No se pudo borrar la sesión del servidor anterior",
  "Could not save the server URL": "No se pudo guardar la URL del servidor",
  "Could not clear the custom server URL": "No se pudo borrar la URL del servidor propio",
  "Messages, chat history, bot instructions, memories, attachments, screenshots and connected-app content are sent to run your bots, including routines.":
    "Los mensajes, el historial, las instrucciones de los bots, los recuerdos, los adjuntos, las capturas y el contenido de las apps conectadas se envían para ejecutar tus bots, incluidas las rutinas.",
  "Your recordings are sent for transcription, and text you play is sent to generate speech.":
    "Tus grabaciones se envían para transcribirlas y el texto que reproduces se envía para generar la voz.",
  "Conversation summaries, memories, searches and bot and Space IDs are sent to store and recall context.":
    "Los resúmenes, los recuerdos, las búsquedas y los ID de bots y espacios se envían para guardar y recuperar el contexto.",
  "This model cannot read images. Choose a model that supports images.":
    "Este modelo no puede leer imágenes. Elige uno que las admita.",
  "Image input is not configured for this model.":
    "La entrada de imágenes no está configurada para este modelo.",
  "Messaged {peer}": "Mensaje a {peer}",
  "Message from {peer}": "Mensaje de {peer}",
  "Wrong email or password": "Correo o contraseña incorrectos",
  "Wrong password": "Contraseña incorrecta",
  "Password must be {min} characters or more": "La contraseña debe tener {min} caracteres o más",
  "This email already has an account. Sign in instead.":
    "Este correo ya tiene una cuenta. Inicia sesión.",
  "Message not found": "Mensaje no encontrado",
  "Bot not found": "Bot no encontrado",
  "File not found.": "Archivo no encontrado.",
  "This prompt is no longer awaiting an answer": "Esta pregunta ya no espera respuesta",
  "Too many messages. Try again later.": "Demasiados mensajes. Inténtalo más tarde.",
  "You are sending too fast. Try again in a moment.":
    "Envías demasiado rápido. Inténtalo en un momento.",
  "A skill with that name already exists.": "Ya existe una habilidad con ese nombre.",
  "Review AI data sharing in Account settings before continuing.":
    "Antes de continuar, revisa “Compartir datos con IA” en Cuenta.",
  "The tools finished, but the model did not write a final answer. Rephrase the request and try again.":
    "Las herramientas terminaron, pero el modelo no escribió una respuesta. Reformula la petición e inténtalo de nuevo.",
  "The model did not run the approved action. Try again.":
    "El modelo no ejecutó la acción aprobada. Inténtalo de nuevo.",
  "Too many computer requests. Try again later.":
    "Demasiadas solicitudes a la computadora. Inténtalo más tarde.",
  "Stopped. This stayed queued without starting.": "Detenido. Se quedó en cola sin empezar.",
  "Stopped. This was still waiting for an answer.": "Detenido. Aún esperaba una respuesta.",
  "Stopped. This was still waiting for you on the screen.":
    "Detenido. Aún te esperaba en la pantalla.",
  "A plugin skill name is already in use":
    "Ya existe una habilidad con el nombre de una del plugin",
  "AI data sharing changed. Review it again.":
    "Los datos compartidos con la IA han cambiado. Revísalos de nuevo.",
  "Admins only": "Solo para administradores",
  "Owner or admin only": "Solo para administradores",
  "An MCP server with that name already exists.": "Ya existe un servidor MCP con ese nombre.",
  "Changed or already reviewed. Reload to see it.":
    "Esto ha cambiado mientras tanto o ya está decidido.",
  "Choose a space": "Elige un espacio",
  "Computer control changed; try again": "Esto ha cambiado mientras tanto. Inténtalo de nuevo.",
  "Integration credentials changed; retry.": "Esto ha cambiado mientras tanto. Inténtalo de nuevo.",
  "MCP credentials changed; retry": "Esto ha cambiado mientras tanto. Inténtalo de nuevo.",
  "Model credentials changed; retry.": "Esto ha cambiado mientras tanto. Inténtalo de nuevo.",
  "Model preferences changed; retry.": "Esto ha cambiado mientras tanto. Inténtalo de nuevo.",
  "Routine changed; retry.": "Esto ha cambiado mientras tanto. Inténtalo de nuevo.",
  "Plugin changed. Reload and try again": "Esto ha cambiado mientras tanto. Inténtalo de nuevo.",
  "Plugin content changed; preview and confirm again":
    "El plugin ha cambiado mientras tanto. Revísalo de nuevo.",
  "Computer no longer exists": "Esta computadora ya no existe",
  "computer must be running": "Enciende primero la computadora",
  "Start the computer first.": "Enciende primero la computadora.",
  "Take control first.": "Toma primero el control.",
  "Release the computer first": "Devuelve primero la computadora",
  "Could not take control of the computer": "No se pudo tomar el control de la computadora",
  "Stop the bot first": "Detén primero el bot",
  "Stop teaching first": "Termina primero la enseñanza",
  "Other Team bots are still using this computer": "Otros bots siguen usando esta computadora",
  "Open the Tuvi desktop app to use your computer.":
    "Abre la app de Tuvi en tu computadora para usarla.",
  "Connect that model provider first": "Conecta primero ese proveedor",
  "Pick a model for this routine first": "Elige primero un modelo para esta rutina",
  "That model is not available for this connection":
    "Ese modelo no está disponible con esta conexión",
  "Unknown model for that provider": "Ese modelo no está disponible con esta conexión",
  "Connection not found": "Conexión no encontrada",
  "Credential not found": "Credencial no encontrada",
  "Ticket not found": "Consulta no encontrada",
  "Credential was not saved": "No se guardó la credencial",
  "Variable was not saved": "No se guardó la credencial",
  "Could not load a supported plugin from this repository":
    "No se puede leer ningún plugin en esta dirección.",
  "Could not preview a supported plugin from this repository":
    "No se puede leer ningún plugin en esta dirección.",
  "Plugin has no supported skills or MCP servers": "Este plugin no tiene nada que Tuvi pueda usar",
  "This plugin has no skills or MCP servers": "Este plugin no tiene nada que Tuvi pueda usar",
  "Plugin is not installed": "Ya no está instalado",
  "Plugin or skill is already installed": "Ya está instalado",
  "This plugin is already installed": "Ya está instalado",
  "This plugin would only install in part": "Este plugin solo se instalaría en parte",
  "Enter an API key.": "Escribe una clave de API.",
  "file is not a text file": "No hay vista previa para este tipo de archivo.",
  "file is too large to preview": "El archivo es demasiado grande para la vista previa",
  "Integration provider is not configured": "Esta conexión no está configurada en el servidor",
  "Not a web link.": "No es un enlace web.",
  "Not available.": "No está disponible aquí.",
  "Support is not enabled": "Este servidor no ofrece soporte",
  "Pick a bot in the space this Slack workspace is connected to.":
    "Elige un bot del espacio al que está conectado Slack.",
  "That bot is already linked to a chat app; unlink it first.":
    "Ese bot ya está vinculado a una app de chat. Desvincúlala primero.",
  "That bot is already linked to a chat app.":
    "Ese bot ya está vinculado a una app de chat. Desvincúlala primero.",
  "Recording is empty.": "La grabación no se puede usar. Grábala de nuevo.",
  "Recording is not valid audio.": "La grabación no se puede usar. Grábala de nuevo.",
  "That recording is empty or too large.": "La grabación no se puede usar. Grábala de nuevo.",
  "This voice provider does not transcribe audio. Use on-device dictation instead.":
    "Este proveedor de voz solo habla. Dicta con el teclado de tu teléfono.",
  "That speech model id is not valid.": "Ese modelo de voz no existe.",
  "That utterance is too long to speak.": "Es demasiado largo para leerlo en voz alta.",
  "This call is no longer ringing.": "Esta llamada ya ha terminado.",
  "Run time must be in the future.": "Esa hora ya ha pasado.",
  "This one-shot already ran.": "Esta rutina ya se ejecutó.",
  "Sign-in has not finished yet.": "El inicio de sesión aún no ha terminado.",
  "That code is not right or has expired.": "El código no es correcto o ha caducado.",
  "Skill content must be at most 100000 characters.":
    "Una habilidad puede tener como máximo 100 000 caracteres.",
  "Skill is not editable yet": "Esta habilidad aún no se puede editar",
  "This account is suspended.": "Esta cuenta está suspendida.",
  "Enter an address such as https://example.com": "Escribe una dirección como https://example.com",
  "Leave the user name and password out of the address.":
    "Quita el usuario y la contraseña de la dirección.",
  "The instructions changed meanwhile": "Las instrucciones han cambiado mientras tanto",
  "The members changed meanwhile": "Los miembros han cambiado mientras tanto",
  "The server offers no sign-in.": "El servidor no ofrece inicio de sesión.",
  "No app opens this link.": "Ninguna app abre este enlace.",
  "Skill name must be at most 80 characters.":
    "El nombre de una habilidad puede tener como máximo 80 caracteres.",
  "Skill description must be at most 2000 characters.":
    "La descripción de una habilidad puede tener como máximo 2000 caracteres.",
  "Move your unsent messages?": "¿Llevar tus mensajes sin enviar?",
  "Messages and drafts for the server {from} are still on this device. You can move them to {to}.":
    "En este dispositivo aún hay mensajes y borradores para el servidor {from}. Puedes llevarlos a {to}.",
  "Leave them": "Dejarlos",
  Move: "Llevar",
  "This email already has an account. Sign in the way you did before.":
    "Este correo ya tiene una cuenta. Inicia sesión como lo hacías antes.",
  "Confirm your email address at the other service first.":
    "Primero confirma tu correo en el otro servicio.",
  "The sign-in was not completed. Try again.":
    "El inicio de sesión no se completó. Inténtalo de nuevo.",
  "Somebody else on Tuvi already uses that account. Choose another one.":
    "Otra persona ya usa esa cuenta en Tuvi. Elige otra.",
  "The email addresses differ. Sign in there with the one of this account.":
    "Los correos no coinciden. Inicia sesión allí con el de esta cuenta.",
  "The other service did not share your email address. Allow that there.":
    "El otro servicio no compartió tu correo. Permítelo allí.",
  "The other service did not let you in. Try again or choose another way.":
    "El otro servicio no te dejó entrar. Inténtalo de nuevo o elige otra forma.",
  "That was another account. Sign in again with the one you use here.":
    "Esa era otra cuenta. Vuelve a iniciar sesión con la que usas aquí.",
};
