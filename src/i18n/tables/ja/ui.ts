export default {
  Close: "閉じる",
  Retry: "再試行",
  Cancel: "キャンセル",
  "Edit name": "名前を編集",
  Name: "名前",
  Save: "保存",
  "Loading…": "読み込み中…",
  "Group settings": "グループ設定",
  "Bot actions": "ボットの操作",
};
