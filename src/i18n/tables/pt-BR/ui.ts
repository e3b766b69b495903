export default {
  Close: "Fechar",
  Retry: "Tentar de novo",
  Cancel: "Cancelar",
  "Edit name": "Editar nome",
  Name: "Nome",
  Save: "Salvar",
  "Loading…": "Carregando…",
  "Group settings": "Ajustes do grupo",
  "Bot actions": "Ações do Tuvi",
};
