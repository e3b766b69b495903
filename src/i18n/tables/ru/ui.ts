export default {
  Close: "Закрыть",
  Retry: "Повторить",
  Cancel: "Отмена",
  "Edit name": "Изменить имя",
  Name: "Имя",
  Save: "Сохранить",
  "Loading…": "Загрузка…",
  "Group settings": "Настройки группы",
  "Bot actions": "Действия с ботом",
};
