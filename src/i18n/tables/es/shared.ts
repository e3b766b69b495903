export default {
  "Tuvi is temporarily unavailable. Try again in a few minutes.":
    "Tuvi no está disponible por el momento. Inténtalo de nuevo en unos minutos.",
  "Connect a model in Settings before running bots.":
    "Conecta un modelo en Ajustes antes de usar los bots.",
  "This bot has no computer. Choose one in its settings and try again.":
    "Este bot no tiene computadora. Elige una en sus ajustes e inténtalo de nuevo.",
  "This run stopped several times while working and was ended. Send your message again to retry.":
    "Esta ejecución se detuvo varias veces mientras trabajaba y se dio por terminada. Vuelve a enviar el mensaje para reintentarlo.",
  "The model provider returned an error.": "El proveedor del modelo devolvió un error.",
  "The model hit its output limit before finishing its reply.":
    "El modelo alcanzó su límite de salida antes de terminar la respuesta.",
  "This connection's request limit is too small. Choose another model.":
    "El límite de solicitud de esta conexión es demasiado pequeño. Elige otro modelo.",
  "This model's context window is too small. Choose another model.":
    "La ventana de contexto de este modelo es demasiado pequeña. Elige otro modelo.",
  "{provider} key hit its limit.": "{provider}: límite de la clave alcanzado.",
  "{provider} key hit its daily limit.": "{provider}: límite diario de la clave alcanzado.",
  "{provider} key hit its weekly limit.": "{provider}: límite semanal de la clave alcanzado.",
  "{provider} key hit its monthly limit.": "{provider}: límite mensual de la clave alcanzado.",
  "{provider} reached its credit limit.": "{provider}: límite de créditos alcanzado.",
  "{provider} reached its daily credit limit.": "{provider}: límite diario de créditos alcanzado.",
  "{provider} reached its weekly credit limit.":
    "{provider}: límite semanal de créditos alcanzado.",
  "{provider} reached its monthly credit limit.":
    "{provider}: límite mensual de créditos alcanzado.",
  "{provider} reached its spending limit.": "{provider}: límite de gasto alcanzado.",
  "{provider} reached its daily spending limit.": "{provider}: límite diario de gasto alcanzado.",
  "{provider} reached its weekly spending limit.": "{provider}: límite semanal de gasto alcanzado.",
  "{provider} reached its monthly spending limit.":
    "{provider}: límite mensual de gasto alcanzado.",
  "{provider} rejected the API key. Check your connection settings.":
    "{provider} rechazó la clave de API. Revisa los ajustes de la conexión.",
  "{provider} is rate limiting requests. Try again shortly.":
    "{provider} está limitando las solicitudes. Inténtalo de nuevo en un momento.",
  "This conversation is too long for the model. Retrying won't help. Start a new chat or shorten your message.":
    "Esta conversación es demasiado larga para el modelo. Reintentar no servirá. Empieza un chat nuevo o acorta el mensaje.",
  "{provider} denied access to this model.": "{provider} denegó el acceso a este modelo.",
  "{provider} can't run this model.": "{provider} no puede ejecutar este modelo.",
  "{provider} is overloaded right now. Try again in a moment.":
    "{provider} tiene demasiada carga ahora mismo. Inténtalo de nuevo en un momento.",
  "{provider} couldn't be reached. Check that it's running.":
    "No se pudo contactar con {provider}. Comprueba que esté en marcha.",
  "{provider} took too long to respond. Try again.":
    "{provider} tardó demasiado en responder. Inténtalo de nuevo.",
  "The model returned an unusable response. Try again.":
    "El modelo devolvió una respuesta que no se puede usar. Inténtalo de nuevo.",
  "{summary} Resets {date}.": "{summary} Se renueva el {date}.",
  "{summary} No backup model was usable for this request.":
    "{summary} Ningún modelo de reserva servía para esta solicitud.",
  "{summary} Backup models failed or were unavailable for this request.":
    "{summary} Los modelos de reserva fallaron o no estaban disponibles para esta solicitud.",
  "{summary} Your backup models also failed.": "{summary} Tus modelos de reserva también fallaron.",
  "One-time": "Una vez",
  "Every hour": "Cada hora",
  "Every minute": "Cada minuto",
  Cron: "Cron",
  "Every day": "Todos los días",
  Weekdays: "De lunes a viernes",
  Weekends: "Fines de semana",
  "Every Monday": "Cada lunes",
  Monthly: "Cada mes",
  Sunday: "domingo",
  Monday: "lunes",
  Tuesday: "martes",
  Wednesday: "miércoles",
  Thursday: "jueves",
  Friday: "viernes",
  Saturday: "sábado",
  minute: "minuto",
  hour: "hora",
  day: "día",
  minutes: "minutos",
  days: "días",
  "every {n} {unit}": "cada {n} {unit}",
  "{n} {unit}": "{n} {unit}",
  "at {time}": "a las {time}",
  "on the 1st at {time}": "el día 1 a las {time}",
  "on day {day} at {time}": "el día {day} a las {time}",
  "Every hour at :{minute}": "Cada hora en el minuto {minute}",
  "Every {n} hours at :{minute}": "Cada {n} horas en el minuto {minute}",
  "{from} to {to}": "De {from} a {to}",
  "Every {day}": "Cada {day}",
  "Every {days} and {last}": "Cada {days} y {last}",
};
