export default {
  Close: "Cerrar",
  Retry: "Reintentar",
  Cancel: "Cancelar",
  "Edit name": "Editar nombre",
  Name: "Nombre",
  Save: "Guardar",
  "Loading…": "Cargando…",
  "Group settings": "Ajustes del grupo",
  "Bot actions": "Acciones del bot",
};
