export default {
  Copied: "コピーしました",
  "Copy code": "コードをコピー",
  Copy: "コピー",
  "Change model": "モデルを変更",
  "Replace key": "キーを置き換え",
  "Add Model": "モデルを追加",
  "Model provider": "モデルプロバイダー",
  Status: "ステータス",
  "Provider message": "プロバイダーのメッセージ",
  Limit: "上限",
  Resets: "リセット",
  "Technical details": "技術的な詳細",
  "This bot's reply stopped at its key's usage limit. Your own key has its own limits.":
    "このボットの返信は、キーの使用量上限で停止しました。ご自身のキーには別の上限があります。",
  "This bot's reply stopped at its key's daily limit. Your own key has its own limits.":
    "このボットの返信は、キーの1日の上限で停止しました。ご自身のキーには別の上限があります。",
  "This bot's reply stopped at its key's weekly limit. Your own key has its own limits.":
    "このボットの返信は、キーの週間上限で停止しました。ご自身のキーには別の上限があります。",
  "This bot's reply stopped at its key's monthly limit. Your own key has its own limits.":
    "このボットの返信は、キーの月間上限で停止しました。ご自身のキーには別の上限があります。",
  "The bot couldn't reply because its provider's usage limit was reached.":
    "プロバイダーの使用量上限に達したため、ボットは返信できませんでした。",
  "The bot couldn't reply because its provider's daily limit was reached.":
    "プロバイダーの1日の上限に達したため、ボットは返信できませんでした。",
  "The bot couldn't reply because its provider's weekly limit was reached.":
    "プロバイダーの週間上限に達したため、ボットは返信できませんでした。",
  "The bot couldn't reply because its provider's monthly limit was reached.":
    "プロバイダーの月間上限に達したため、ボットは返信できませんでした。",
  "The provider received too many requests to answer this bot.":
    "リクエストが多すぎるため、プロバイダーはこのボットに応答できませんでした。",
  "The provider refused the key this bot used for its reply.":
    "このボットが返信に使ったキーは、プロバイダーに拒否されました。",
  "The provider couldn't serve the model selected for this bot.":
    "プロバイダーは、このボットに選択されているモデルを提供できませんでした。",
  "The bot couldn't finish its reply. Technical details includes the reported error.":
    "ボットは返信を完了できませんでした。報告されたエラーは「技術的な詳細」で確認できます。",
};
