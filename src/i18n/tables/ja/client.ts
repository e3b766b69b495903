export default {
  "Could not update name": "名前を更新できませんでした",
  "Could not change password": "パスワードを変更できませんでした",
  "Could not delete account": "アカウントを削除できませんでした",
  "Could not clear the local session": "デバイスのセッションを消去できませんでした",
  "Could not load sign-in options": "ログイン方法を読み込めませんでした",
  "Could not continue": "続行できませんでした",
  "Sign-up did not return a session": "登録でセッションが返されませんでした",
  "Sign-in did not return a session": "ログインでセッションが返されませんでした",
  "Sign-up is by invitation for now": "現在、登録は招待制です",
  "Create your account at {address}, then sign in here":
    "{address}でアカウントを作成してから、ここでログインしてください",
  "Too many sign-ups from this network. Try again later.":
    "このネットワークからの登録が多すぎます。後でもう一度お試しください。",
  "Sign-up is busy right now. Try again later or use an invitation.":
    "現在、登録が混み合っています。後でもう一度試すか、招待を使ってください。",
  "Sign-up is paused for now. Try again later.":
    "現在、登録を停止しています。後でもう一度お試しください。",
  "Update the app to create an account": "アカウントを作成するにはアプリを更新してください",
  "Could not send reset email": "リセット用メールを送信できませんでした",
  "Could not load integrations": "連携を読み込めませんでした",
  "Something went wrong. Try again.": "問題が発生しました。もう一度お試しください。",
  "Enter a valid email": "有効なメールアドレスを入力してください",
  "Enter a password": "パスワードを入力してください",
  "SSO is temporarily unavailable. Try again.":
    "SSOは一時的に利用できません。もう一度お試しください。",
  "Sign in to your existing account to link SSO":
    "SSOを連携するには既存のアカウントでログインしてください",
  "Registration is closed": "現在、新規登録は受け付けていません",
  "Email is not allowed to register": "このメールアドレスでは登録できません",
  "Email verification required": "メールアドレスの確認が必要です",
  "Sign in again": "もう一度ログイン",
  "Password sign-in is turned off on this server":
    "このサーバーではパスワードでのログインが無効です",
  "Password must be {max} characters or fewer": "パスワードは{max}文字以内にしてください",
  "Invalid code": "コードが正しくありません",
  "Request a new code": "新しいコードをリクエストしてください",
  "Too many attempts. Try again in a few minutes.":
    "試行回数が多すぎます。数分後にもう一度お試しください。",
  "Could not reach the server": "サーバーに接続できませんでした",
  "The server had a problem. Try again in a moment.":
    "サーバーで問題が発生しました。しばらくしてからお試しください。",
  "This app needs its own sign-in setup to connect.":
    "このアプリの接続には専用のログイン設定が必要です。",
  "Needs an OAuth client ID": "OAuthクライアントIDが必要です",
  "The computer is busy. Try again in a moment.":
    "コンピューターは使用中です。しばらくしてからお試しください。",
  "Allow AI data sharing to continue.": "続けるにはAIとのデータ共有を許可してください。",
  "Your voice provider is out of credit.": "音声プロバイダーの残高がありません。",
  "Your voice provider key was rejected.": "音声プロバイダーのキーが拒否されました。",
  "Could not save your sign-in on this device. Try again.":
    "このデバイスにログイン情報を保存できませんでした。もう一度お試しください。",
  Bot: "ボット",
  Group: "グループ",
  Space: "スペース",
  Chats: "チャット",
  Routine: "ルーティン",
  Member: "メンバー",
  subagent: "サブエージェント",
  Owner: "所有者",
  "Android blocked notifications.": "Androidが通知をブロックしました。",
  "Too many unsent messages": "未送信のメッセージが多すぎます",
  "Failed to send message": "メッセージを送信できませんでした",
  "Add an AI model to keep chatting": "チャットを続けるにはAIモデルを追加してください",
  "Not Now": "後で",
  "You can turn this off in Account → AI data sharing.":
    "「アカウント → AIデータ共有」でオフにできます。",
  "Share data with {name}?": "{name}とデータを共有しますか？",
  "Not now": "後で",
  "Privacy policy": "プライバシーポリシー",
  Allow: "許可",
  "Update your server to use AI data sharing in this mobile version.":
    "このモバイル版でAIデータ共有を使うにはサーバーを更新してください。",
  "The server changed while starting the request": "リクエスト開始中にサーバーが変更されました",
  "Enter a server URL": "サーバーのURLを入力してください",
  "That doesn’t look like a URL": "URLではないようです",
  "Use an http or https URL": "httpまたはhttpsのURLを使ってください",
  "That URL is missing a host": "URLにホスト名がありません",
  "Public servers need https://. HTTP only works on your local network.":
    "公開サーバーにはhttps://が必要です。HTTPはローカルネットワークでのみ使えます。",
  "Public servers need https://": "公開サーバーにはhttps://が必要です",
  "That URL did not look like a Tuvi server": "TuviのサーバーのURLではないようです",
  "Could not reach that server": "そのサーバーに接続できませんでした",
  "Could not clear the previous server session": "以前のサーバーのセッションを消去できませんでした",
  "Could not save the server URL": "サーバーのURLを保存できませんでした",
  "Could not clear the custom server URL": "カスタムサーバーのURLを消去できませんでした",
  "Messages, chat history, bot instructions, memories, attachments, screenshots and connected-app content are sent to run your bots, including routines.":
    "ルーティンを含むボットの実行のため、メッセージ、チャット履歴、ボットへの指示、メモリ、添付ファイル、スクリーンショット、連携アプリの内容が送信されます。",
  "Your recordings are sent for transcription, and text you play is sent to generate speech.":
    "録音は文字起こしのために、再生するテキストは音声生成のために送信されます。",
  "Conversation summaries, memories, searches and bot and Space IDs are sent to store and recall context.":
    "会話の要約、メモリ、検索、ボットとスペースのIDは、文脈の保存と呼び出しのために送信されます。",
  "This model cannot read images. Choose a model that supports images.":
    "このモデルは画像を読み取れません。画像に対応したモデルを選んでください。",
  "Image input is not configured for this model.": "このモデルでは画像入力が設定されていません。",
  "Messaged {peer}": "{peer}にメッセージを送信",
  "Message from {peer}": "{peer}からのメッセージ",
  "Wrong email or password": "メールアドレスまたはパスワードが違います",
  "Wrong password": "パスワードが違います",
  "Password must be {min} characters or more": "パスワードは{min}文字以上にしてください",
  "This email already has an account. Sign in instead.":
    "このメールアドレスにはすでにアカウントがあります。ログインしてください。",
  "Message not found": "メッセージが見つかりません",
  "Bot not found": "ボットが見つかりません",
  "File not found.": "ファイルが見つかりません。",
  "This prompt is no longer awaiting an answer": "この質問への回答はもう必要ありません",
  "Too many messages. Try again later.": "メッセージが多すぎます。後でもう一度お試しください。",
  "You are sending too fast. Try again in a moment.":
    "送信が速すぎます。少し待ってからもう一度お試しください。",
  "A skill with that name already exists.": "その名前のスキルはすでにあります。",
  "Review AI data sharing in Account settings before continuing.":
    "続ける前に、アカウントの「AIデータ共有」を確認してください。",
  "The tools finished, but the model did not write a final answer. Rephrase the request and try again.":
    "ツールの処理は終わりましたが、モデルが回答を書きませんでした。言い方を変えて、もう一度お試しください。",
  "The model did not run the approved action. Try again.":
    "承認した操作をモデルが実行しませんでした。もう一度お試しください。",
  "Too many computer requests. Try again later.":
    "コンピューターへのリクエストが多すぎます。後でもう一度お試しください。",
  "Stopped. This stayed queued without starting.":
    "停止しました。待機したまま開始されませんでした。",
  "Stopped. This was still waiting for an answer.": "停止しました。返答を待ったままでした。",
  "Stopped. This was still waiting for you on the screen.":
    "停止しました。画面での操作を待ったままでした。",
  "A plugin skill name is already in use": "プラグインのスキルと同じ名前のスキルがすでにあります",
  "AI data sharing changed. Review it again.":
    "AIデータ共有の内容が変わりました。もう一度確認してください。",
  "Admins only": "管理者のみが行えます",
  "Owner or admin only": "管理者のみが行えます",
  "An MCP server with that name already exists.": "その名前のMCPサーバーはすでにあります。",
  "Changed or already reviewed. Reload to see it.": "すでに変更されたか、対応済みです。",
  "Choose a space": "スペースを選んでください",
  "Computer control changed; try again": "その間に内容が変わりました。もう一度お試しください。",
  "Integration credentials changed; retry.": "その間に内容が変わりました。もう一度お試しください。",
  "MCP credentials changed; retry": "その間に内容が変わりました。もう一度お試しください。",
  "Model credentials changed; retry.": "その間に内容が変わりました。もう一度お試しください。",
  "Model preferences changed; retry.": "その間に内容が変わりました。もう一度お試しください。",
  "Routine changed; retry.": "その間に内容が変わりました。もう一度お試しください。",
  "Plugin changed. Reload and try again": "その間に内容が変わりました。もう一度お試しください。",
  "Plugin content changed; preview and confirm again":
    "プラグインの内容が変わりました。もう一度確認してください。",
  "Computer no longer exists": "このコンピューターはもうありません",
  "computer must be running": "先にコンピューターを起動してください",
  "Start the computer first.": "先にコンピューターを起動してください。",
  "Take control first.": "先に操作を引き継いでください。",
  "Release the computer first": "先にコンピューターの操作を戻してください",
  "Could not take control of the computer": "コンピューターの操作を引き継げませんでした",
  "Stop the bot first": "先にボットを停止してください",
  "Stop teaching first": "先に操作の学習を終えてください",
  "Other Team bots are still using this computer": "ほかのボットがこのコンピューターを使っています",
  "Open the Tuvi desktop app to use your computer.":
    "お使いのコンピューターでTuviアプリを開いてください。",
  "Connect that model provider first": "先にそのプロバイダーを接続してください",
  "Pick a model for this routine first": "先にこのルーティンのモデルを選んでください",
  "That model is not available for this connection": "この接続ではそのモデルを使えません",
  "Unknown model for that provider": "この接続ではそのモデルを使えません",
  "Connection not found": "接続が見つかりません",
  "Credential not found": "認証情報が見つかりません",
  "Ticket not found": "お問い合わせが見つかりません",
  "Credential was not saved": "認証情報は保存されませんでした",
  "Variable was not saved": "認証情報は保存されませんでした",
  "Could not load a supported plugin from this repository":
    "このアドレスのプラグインを読み込めません。",
  "Could not preview a supported plugin from this repository":
    "このアドレスのプラグインを読み込めません。",
  "Plugin has no supported skills or MCP servers": "このプラグインにはTuviで使えるものがありません",
  "This plugin has no skills or MCP servers": "このプラグインにはTuviで使えるものがありません",
  "Plugin is not installed": "すでに削除されています",
  "Plugin or skill is already installed": "すでにインストールされています",
  "This plugin is already installed": "すでにインストールされています",
  "This plugin would only install in part": "このプラグインは一部しかインストールできません",
  "Enter an API key.": "APIキーを入力してください。",
  "file is not a text file": "この形式のファイルはプレビューできません。",
  "file is too large to preview": "ファイルが大きすぎてプレビューできません",
  "Integration provider is not configured": "この接続はサーバーで設定されていません",
  "Not a web link.": "ウェブのリンクではありません。",
  "Not available.": "ここでは利用できません。",
  "Support is not enabled": "このサーバーではサポートを利用できません",
  "Pick a bot in the space this Slack workspace is connected to.":
    "Slackと接続しているスペースのボットを選んでください。",
  "That bot is already linked to a chat app; unlink it first.":
    "このボットはすでにチャットアプリと連携しています。先に解除してください。",
  "That bot is already linked to a chat app.":
    "このボットはすでにチャットアプリと連携しています。先に解除してください。",
  "Recording is empty.": "この録音は使えません。もう一度録音してください。",
  "Recording is not valid audio.": "この録音は使えません。もう一度録音してください。",
  "That recording is empty or too large.": "この録音は使えません。もう一度録音してください。",
  "This voice provider does not transcribe audio. Use on-device dictation instead.":
    "この音声プロバイダーは読み上げ専用です。スマートフォンのキーボードで音声入力してください。",
  "That speech model id is not valid.": "その音声モデルはありません。",
  "That utterance is too long to speak.": "長すぎて読み上げられません。",
  "This call is no longer ringing.": "この通話はすでに終わっています。",
  "Run time must be in the future.": "その日時はすでに過ぎています。",
  "This one-shot already ran.": "このルーティンはすでに実行されました。",
  "Sign-in has not finished yet.": "ログインがまだ終わっていません。",
  "That code is not right or has expired.": "コードが違うか、期限が切れています。",
  "Skill content must be at most 100000 characters.": "スキルは100,000文字までです。",
  "Skill is not editable yet": "このスキルはまだ編集できません",
  "This account is suspended.": "このアカウントは停止されています。",
  "Enter an address such as https://example.com":
    "「https://example.com」のようなアドレスを入力してください",
  "Leave the user name and password out of the address.":
    "アドレスからユーザー名とパスワードを除いてください。",
  "The instructions changed meanwhile": "その間に指示が変更されました",
  "The members changed meanwhile": "その間にメンバーが変更されました",
  "The server offers no sign-in.": "このサーバーにはログインの手段がありません。",
  "No app opens this link.": "このリンクを開けるアプリがありません。",
  "Skill name must be at most 80 characters.": "スキルの名前は80文字までです。",
  "Skill description must be at most 2000 characters.": "スキルの説明は2000文字までです。",
  "Move your unsent messages?": "未送信のメッセージを引き継ぎますか？",
  "Messages and drafts for the server {from} are still on this device. You can move them to {to}.":
    "このデバイスには、サーバー{from}のメッセージと下書きが残っています。{to}に引き継げます。",
  "Leave them": "残す",
  Move: "引き継ぐ",
  "This email already has an account. Sign in the way you did before.":
    "このメールアドレスのアカウントはすでにあります。以前と同じ方法でログインしてください。",
  "Confirm your email address at the other service first.":
    "先に、もう一方のサービスでメールアドレスを確認してください。",
  "The sign-in was not completed. Try again.":
    "ログインが完了しませんでした。もう一度お試しください。",
  "Somebody else on Tuvi already uses that account. Choose another one.":
    "そのアカウントは、Tuviでほかの人がすでに使っています。別のアカウントを選んでください。",
  "The email addresses differ. Sign in there with the one of this account.":
    "メールアドレスが一致しません。このアカウントのアドレスでログインしてください。",
  "The other service did not share your email address. Allow that there.":
    "もう一方のサービスからメールアドレスが共有されませんでした。そちらで共有を許可してください。",
  "The other service did not let you in. Try again or choose another way.":
    "もう一方のサービスでログインが許可されませんでした。もう一度試すか、別の方法を選んでください。",
  "That was another account. Sign in again with the one you use here.":
    "それは別のアカウントです。ここで使っているアカウントでもう一度ログインしてください。",
};
