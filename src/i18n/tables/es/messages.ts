export default {
  Copied: "Copiado",
  "Copy code": "Copiar código",
  Copy: "Copiar",
  "Change model": "Cambiar modelo",
  "Replace key": "Reemplazar clave",
  "Add Model": "Añadir modelo",
  "Model provider": "Proveedor del modelo",
  Status: "Estado",
  "Provider message": "Mensaje del proveedor",
  Limit: "Límite",
  Resets: "Se restablece",
  "Technical details": "Detalles técnicos",
  "This bot's reply stopped at its key's usage limit. Your own key has its own limits.":
    "La respuesta de este bot se detuvo en el límite de uso de su clave. Tu propia clave tiene sus propios límites.",
  "This bot's reply stopped at its key's daily limit. Your own key has its own limits.":
    "La respuesta de este bot se detuvo en el límite diario de su clave. Tu propia clave tiene sus propios límites.",
  "This bot's reply stopped at its key's weekly limit. Your own key has its own limits.":
    "La respuesta de este bot se detuvo en el límite semanal de su clave. Tu propia clave tiene sus propios límites.",
  "This bot's reply stopped at its key's monthly limit. Your own key has its own limits.":
    "La respuesta de este bot se detuvo en el límite mensual de su clave. Tu propia clave tiene sus propios límites.",
  "The bot couldn't reply because its provider's usage limit was reached.":
    "El bot no pudo responder porque se alcanzó el límite de uso de su proveedor.",
  "The bot couldn't reply because its provider's daily limit was reached.":
    "El bot no pudo responder porque se alcanzó el límite diario de su proveedor.",
  "The bot couldn't reply because its provider's weekly limit was reached.":
    "El bot no pudo responder porque se alcanzó el límite semanal de su proveedor.",
  "The bot couldn't reply because its provider's monthly limit was reached.":
    "El bot no pudo responder porque se alcanzó el límite mensual de su proveedor.",
  "The provider received too many requests to answer this bot.":
    "El proveedor recibió demasiadas solicitudes para responder a este bot.",
  "The provider refused the key this bot used for its reply.":
    "El proveedor rechazó la clave que este bot usó para su respuesta.",
  "The provider couldn't serve the model selected for this bot.":
    "El proveedor no pudo ofrecer el modelo elegido para este bot.",
  "The bot couldn't finish its reply. Technical details includes the reported error.":
    "El bot no pudo terminar su respuesta. Los detalles técnicos incluyen el error notificado.",
};
