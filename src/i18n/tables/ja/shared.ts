export default {
  "Tuvi is temporarily unavailable. Try again in a few minutes.":
    "Tuviは一時的に利用できません。数分後にもう一度お試しください。",
  "Connect a model in Settings before running bots.":
    "ボットを動かす前に、設定でモデルを接続してください。",
  "This bot has no computer. Choose one in its settings and try again.":
    "このボットにはコンピューターがありません。ボットの設定で選んで、もう一度お試しください。",
  "This run stopped several times while working and was ended. Send your message again to retry.":
    "この実行は作業中に何度も停止したため終了しました。もう一度試すには、メッセージを送り直してください。",
  "The model provider returned an error.": "モデルプロバイダーがエラーを返しました。",
  "The model hit its output limit before finishing its reply.":
    "モデルが返信を書き終える前に出力の上限に達しました。",
  "This connection's request limit is too small. Choose another model.":
    "この接続のリクエスト上限は小さすぎます。別のモデルを選んでください。",
  "This model's context window is too small. Choose another model.":
    "このモデルのコンテキストウィンドウは小さすぎます。別のモデルを選んでください。",
  "{provider} key hit its limit.": "{provider}のキーが上限に達しました。",
  "{provider} key hit its daily limit.": "{provider}のキーが1日の上限に達しました。",
  "{provider} key hit its weekly limit.": "{provider}のキーが1週間の上限に達しました。",
  "{provider} key hit its monthly limit.": "{provider}のキーが1か月の上限に達しました。",
  "{provider} reached its credit limit.": "{provider}のクレジットが上限に達しました。",
  "{provider} reached its daily credit limit.": "{provider}のクレジットが1日の上限に達しました。",
  "{provider} reached its weekly credit limit.":
    "{provider}のクレジットが1週間の上限に達しました。",
  "{provider} reached its monthly credit limit.":
    "{provider}のクレジットが1か月の上限に達しました。",
  "{provider} reached its spending limit.": "{provider}の利用額が上限に達しました。",
  "{provider} reached its daily spending limit.": "{provider}の利用額が1日の上限に達しました。",
  "{provider} reached its weekly spending limit.": "{provider}の利用額が1週間の上限に達しました。",
  "{provider} reached its monthly spending limit.": "{provider}の利用額が1か月の上限に達しました。",
  "{provider} rejected the API key. Check your connection settings.":
    "{provider}がAPIキーを拒否しました。接続の設定を確認してください。",
  "{provider} is rate limiting requests. Try again shortly.":
    "{provider}がリクエストを制限しています。少し待ってからもう一度お試しください。",
  "This conversation is too long for the model. Retrying won't help. Start a new chat or shorten your message.":
    "この会話はモデルには長すぎます。やり直しても解決しません。新しいチャットを始めるか、メッセージを短くしてください。",
  "{provider} denied access to this model.": "{provider}がこのモデルへのアクセスを拒否しました。",
  "{provider} can't run this model.": "{provider}ではこのモデルを実行できません。",
  "{provider} is overloaded right now. Try again in a moment.":
    "{provider}は現在混み合っています。少し待ってからもう一度お試しください。",
  "{provider} couldn't be reached. Check that it's running.":
    "{provider}に接続できません。動作しているか確認してください。",
  "{provider} took too long to respond. Try again.":
    "{provider}の応答に時間がかかりすぎました。もう一度お試しください。",
  "The model returned an unusable response. Try again.":
    "モデルの返答が使えないものでした。もう一度お試しください。",
  "{summary} Resets {date}.": "{summary}{date}にリセットされます。",
  "{summary} No backup model was usable for this request.":
    "{summary}このリクエストに使える予備のモデルはありませんでした。",
  "{summary} Backup models failed or were unavailable for this request.":
    "{summary}予備のモデルは失敗したか、このリクエストには使えませんでした。",
  "{summary} Your backup models also failed.": "{summary}予備のモデルも失敗しました。",
  "One-time": "1回のみ",
  "Every hour": "毎時",
  "Every minute": "毎分",
  Cron: "Cron",
  "Every day": "毎日",
  Weekdays: "平日",
  Weekends: "週末",
  "Every Monday": "毎週月曜日",
  Monthly: "毎月",
  Sunday: "日曜日",
  Monday: "月曜日",
  Tuesday: "火曜日",
  Wednesday: "水曜日",
  Thursday: "木曜日",
  Friday: "金曜日",
  Saturday: "土曜日",
  minute: "分",
  hour: "時間",
  day: "日",
  minutes: "分",
  days: "日",
  "every {n} {unit}": "{n}{unit}ごと",
  "{n} {unit}": "{n}{unit}",
  "at {time}": "{time}",
  "on the 1st at {time}": "1日 {time}",
  "on day {day} at {time}": "{day}日 {time}",
  "Every hour at :{minute}": "毎時{minute}分",
  "Every {n} hours at :{minute}": "{n}時間ごと（{minute}分）",
  "{from} to {to}": "{from}〜{to}",
  "Every {day}": "毎週{day}",
  "Every {days} and {last}": "毎週{days}、{last}",
};
