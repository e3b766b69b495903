export default {
  Close: "關閉",
  Retry: "重試",
  Cancel: "取消",
  "Edit name": "編輯名稱",
  Name: "名稱",
  Save: "儲存",
  "Loading…": "載入中…",
  "Group settings": "群組設定",
  "Bot actions": "機器人操作",
};
