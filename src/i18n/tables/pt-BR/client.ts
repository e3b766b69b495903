export default {
  "Could not update name": "Não foi possível atualizar o nome",
  "Could not change password": "Não foi possível alterar a senha",
  "Could not delete account": "Não foi possível excluir a conta",
  "Could not clear the local session": "Não foi possível limpar a sessão local",
  "Could not load sign-in options": "Não foi possível carregar as opções de login",
  "Could not continue": "Não foi possível continuar",
  "Sign-up did not return a session": "O cadastro não retornou uma sessão",
  "Sign-in did not return a session": "O login não retornou uma sessão",
  "Sign-up is by invitation for now": "Por enquanto, o cadastro é só por convite",
  "Create your account at {address}, then sign in here":
    "Crie sua conta em {address} e depois entre aqui",
  "Too many sign-ups from this network. Try again later.":
    "Cadastros demais nesta rede. Tente novamente mais tarde.",
  "Sign-up is busy right now. Try again later or use an invitation.":
    "Muita gente está criando conta agora. Tente mais tarde ou use um convite.",
  "Sign-up is paused for now. Try again later.":
    "O cadastro está pausado. Tente novamente mais tarde.",
  "Update the app to create an account": "Atualize o app para criar uma conta",
  "Could not send reset email": "Não foi possível enviar o e-mail de redefinição",
  "Could not load integrations": "Não foi possível carregar as integrações",
  "Something went wrong. Try again.": "Algo deu errado. Tente novamente.",
  "Enter a valid email": "Digite um e-mail válido",
  "Enter a password": "Digite uma senha",
  "SSO is temporarily unavailable. Try again.":
    "O SSO está temporariamente indisponível. Tente novamente.",
  "Sign in to your existing account to link SSO":
    "Entre na sua conta existente para vincular o SSO",
  "Registration is closed": "O cadastro está fechado",
  "Email is not allowed to register": "Este e-mail não tem permissão para se cadastrar",
  "Email verification required": "Verificação de e-mail necessária",
  "Sign in again": "Entrar novamente",
  "Password sign-in is turned off on this server":
    "O login com senha está desativado neste servidor",
  "Password must be {max} characters or fewer": "A senha deve ter no máximo {max} caracteres",
  "Invalid code": "Código inválido",
  "Request a new code": "Solicite um novo código",
  "Too many attempts. Try again in a few minutes.":
    "Tentativas demais. Tente novamente em alguns minutos.",
  "Could not reach the server": "Não foi possível acessar o servidor",
  "The server had a problem. Try again in a moment.":
    "O servidor teve um problema. Tente novamente em instantes.",
  "This app needs its own sign-in setup to connect.":
    "Este app precisa da própria configuração de login para se conectar.",
  "Needs an OAuth client ID": "Precisa de um ID de cliente OAuth",
  "The computer is busy. Try again in a moment.":
    "O computador está ocupado. Tente novamente em instantes.",
  "Allow AI data sharing to continue.":
    "Permita o compartilhamento de dados com IA para continuar.",
  "Your voice provider is out of credit.": "Seu provedor de voz está sem créditos.",
  "Your voice provider key was rejected.": "A chave do seu provedor de voz foi recusada.",
  "Could not save your sign-in on this device. Try again.":
    "Não foi possível salvar seu login neste dispositivo. Tente novamente.",
  Bot: "Tuvi",
  Group: "Grupo",
  Space: "Espaço",
  Chats: "Conversas",
  Routine: "Rotina",
  Member: "Membro",
  subagent: "subagente",
  Owner: "Proprietário",
  "Android blocked notifications.": "O Android bloqueou as notificações.",
  "Too many unsent messages": "Há muitas mensagens não enviadas",
  "Failed to send message": "Falha ao enviar a mensagem",
  "Add an AI model to keep chatting": "Adicione um modelo de IA para continuar conversando",
  "Not Now": "Agora não",
  "You can turn this off in Account → AI data sharing.":
    "Você pode desativar isso em Conta → Compartilhar dados com IA.",
  "Share data with {name}?": "Compartilhar dados com {name}?",
  "Not now": "Agora não",
  "Privacy policy": "Política de privacidade",
  Allow: "Permitir",
  "Update your server to use AI data sharing in this mobile version.":
    "Atualize seu servidor para usar o compartilhamento de dados com IA nesta versão do app.",
  "The server changed while starting the request": "O servidor mudou ao iniciar a solicitação",
  "Enter a server URL": "Digite a URL de um servidor",
  "That doesn’t look like a URL": "Isso não parece uma URL",
  "Use an http or https URL": "Use uma URL http ou https",
  "That URL is missing a host": "Falta o host nessa URL",
  "Public servers need https://. HTTP only works on your local network.":
    "Servidores públicos precisam de https://. HTTP só funciona na sua rede local.",
  "Public servers need https://": "Servidores públicos precisam de https://",
  "That URL did not look like a Tuvi server": "Essa URL não parece ser de um servidor Tuvi",
  "Could not reach that server": "Não foi possível acessar esse servidor",
  "Could not clear the previous server session":
    "Não foi possível limpar a sessão do servidor anterior",
  "Could not save the server URL": "Não foi possível salvar a URL do servidor",
  "Could not clear the custom server URL": "Não foi possível limpar a URL do servidor próprio",
  "Messages, chat history, bot instructions, memories, attachments, screenshots and connected-app content are sent to run your bots, including routines.":
    "Mensagens, histórico, instruções dos Tuvis, memórias, anexos, capturas de tela e conteúdo de apps conectados são enviados para executar seus Tuvis, inclusive as rotinas.",
  "Your recordings are sent for transcription, and text you play is sent to generate speech.":
    "Suas gravações são enviadas para transcrição, e o texto que você ouve é enviado para gerar a fala.",
  "Conversation summaries, memories, searches and bot and Space IDs are sent to store and recall context.":
    "Resumos de conversas, memórias, buscas e IDs de Tuvis e Espaços são enviados para guardar e recuperar contexto.",
  "This model cannot read images. Choose a model that supports images.":
    "Este modelo não consegue ler imagens. Escolha um modelo que aceite imagens.",
  "Image input is not configured for this model.":
    "A entrada de imagens não está configurada para este modelo.",
  "Messaged {peer}": "Mensagem para {peer}",
  "Message from {peer}": "Mensagem de {peer}",
  "Wrong email or password": "E-mail ou senha incorretos",
  "Wrong password": "Senha incorreta",
  "Password must be {min} characters or more": "A senha deve ter no mínimo {min} caracteres",
  "This email already has an account. Sign in instead.":
    "Este e-mail já tem uma conta. Entre com ele.",
  "Message not found": "Mensagem não encontrada.",
  "Bot not found": "Tuvi não encontrado.",
  "File not found.": "Arquivo não encontrado.",
  "This prompt is no longer awaiting an answer": "Esta pergunta não espera mais uma resposta.",
  "Too many messages. Try again later.": "Muitas mensagens. Tente novamente mais tarde.",
  "You are sending too fast. Try again in a moment.":
    "Você está enviando rápido demais. Tente novamente em instantes.",
  "A skill with that name already exists.": "Já existe uma habilidade com esse nome.",
  "Review AI data sharing in Account settings before continuing.":
    "Antes de continuar, revise o compartilhamento de dados com IA em Conta.",
  "The tools finished, but the model did not write a final answer. Rephrase the request and try again.":
    "As ferramentas terminaram, mas o modelo não escreveu uma resposta. Reformule o pedido e tente novamente.",
  "The model did not run the approved action. Try again.":
    "O modelo não executou a ação aprovada. Tente novamente.",
  "Too many computer requests. Try again later.":
    "Muitas solicitações ao computador. Tente novamente mais tarde.",
  "Stopped. This stayed queued without starting.": "Interrompido. Ficou na fila sem começar.",
  "Stopped. This was still waiting for an answer.": "Interrompido. Ainda aguardava uma resposta.",
  "Stopped. This was still waiting for you on the screen.":
    "Interrompido. Ainda aguardava você na tela.",
  "A plugin skill name is already in use":
    "Já existe uma habilidade com o nome de uma habilidade do plugin.",
  "AI data sharing changed. Review it again.":
    "O compartilhamento de dados com a IA mudou. Revise-o novamente.",
  "Admins only": "Só para administradores.",
  "Owner or admin only": "Só para o proprietário ou administradores.",
  "An MCP server with that name already exists.": "Já existe um servidor MCP com esse nome.",
  "Changed or already reviewed. Reload to see it.":
    "Foi alterado ou já foi revisado. Recarregue para ver.",
  "Choose a space": "Escolha um espaço.",
  "Computer control changed; try again": "O controle do computador mudou. Tente novamente.",
  "Integration credentials changed; retry.":
    "As credenciais da integração mudaram. Tente novamente.",
  "MCP credentials changed; retry": "As credenciais do MCP mudaram. Tente novamente.",
  "Model credentials changed; retry.": "As credenciais do modelo mudaram. Tente novamente.",
  "Model preferences changed; retry.": "As preferências de modelo mudaram. Tente novamente.",
  "Routine changed; retry.": "A rotina mudou. Tente novamente.",
  "Plugin changed. Reload and try again": "O plugin mudou. Recarregue e tente novamente.",
  "Plugin content changed; preview and confirm again":
    "O conteúdo do plugin mudou. Veja a prévia e confirme novamente.",
  "Computer no longer exists": "O computador não existe mais.",
  "computer must be running": "O computador precisa estar ligado.",
  "Start the computer first.": "Ligue primeiro o computador.",
  "Take control first.": "Assuma primeiro o controle.",
  "Release the computer first": "Libere primeiro o computador.",
  "Could not take control of the computer": "Não foi possível assumir o controle do computador.",
  "Stop the bot first": "Pare primeiro o Tuvi.",
  "Stop teaching first": "Encerre primeiro o ensino.",
  "Other Team bots are still using this computer":
    "Outros Tuvis da equipe ainda estão usando este computador.",
  "Open the Tuvi desktop app to use your computer.":
    "Abra o app do Tuvi para desktop para usar seu computador.",
  "Connect that model provider first": "Conecte primeiro esse provedor de modelos.",
  "Pick a model for this routine first": "Escolha primeiro um modelo para esta rotina.",
  "That model is not available for this connection":
    "Esse modelo não está disponível para esta conexão.",
  "Unknown model for that provider": "Modelo desconhecido para esse provedor.",
  "Connection not found": "Conexão não encontrada.",
  "Credential not found": "Credencial não encontrada.",
  "Ticket not found": "Chamado não encontrado.",
  "Credential was not saved": "A credencial não foi salva.",
  "Variable was not saved": "A variável não foi salva.",
  "Could not load a supported plugin from this repository":
    "Não foi possível carregar um plugin compatível deste repositório.",
  "Could not preview a supported plugin from this repository":
    "Não foi possível pré-visualizar um plugin compatível deste repositório.",
  "Plugin has no supported skills or MCP servers":
    "O plugin não tem habilidades nem servidores MCP compatíveis.",
  "This plugin has no skills or MCP servers": "Este plugin não tem habilidades nem servidores MCP.",
  "Plugin is not installed": "O plugin não está instalado.",
  "Plugin or skill is already installed": "O plugin ou a habilidade já está instalado.",
  "This plugin is already installed": "Este plugin já está instalado.",
  "This plugin would only install in part": "Este plugin só seria instalado em parte.",
  "Enter an API key.": "Digite uma chave de API.",
  "file is not a text file": "O arquivo não é um arquivo de texto.",
  "file is too large to preview": "O arquivo é grande demais para uma prévia.",
  "Integration provider is not configured": "O provedor da integração não está configurado.",
  "Not a web link.": "Não é um link da web.",
  "Not available.": "Indisponível.",
  "Support is not enabled": "O suporte não está ativado.",
  "Pick a bot in the space this Slack workspace is connected to.":
    "Escolha um Tuvi do espaço ao qual este workspace do Slack está conectado.",
  "That bot is already linked to a chat app; unlink it first.":
    "Esse Tuvi já está vinculado a um app de mensagens. Desvincule-o primeiro.",
  "That bot is already linked to a chat app.": "Esse Tuvi já está vinculado a um app de mensagens.",
  "Recording is empty.": "A gravação está vazia.",
  "Recording is not valid audio.": "A gravação não é um áudio válido.",
  "That recording is empty or too large.": "Essa gravação está vazia ou é grande demais.",
  "This voice provider does not transcribe audio. Use on-device dictation instead.":
    "Este provedor de voz não transcreve áudio. Use o ditado do dispositivo.",
  "That speech model id is not valid.": "Esse identificador de modelo de fala não é válido.",
  "That utterance is too long to speak.": "Esse texto é longo demais para ser falado.",
  "This call is no longer ringing.": "Esta chamada não está mais tocando.",
  "Run time must be in the future.": "O horário de execução deve estar no futuro.",
  "This one-shot already ran.": "Esta execução única já aconteceu.",
  "Sign-in has not finished yet.": "O login ainda não terminou.",
  "That code is not right or has expired.": "Esse código está incorreto ou expirou.",
  "Skill content must be at most 100000 characters.":
    "O conteúdo da habilidade deve ter no máximo 100000 caracteres.",
  "Skill is not editable yet": "A habilidade ainda não pode ser editada.",
  "This account is suspended.": "Esta conta está suspensa.",
  "Enter an address such as https://example.com": "Digite um endereço como https://example.com",
  "Leave the user name and password out of the address.":
    "Tire o nome de usuário e a senha do endereço.",
  "The instructions changed meanwhile": "As instruções mudaram nesse meio-tempo.",
  "The members changed meanwhile": "Os membros mudaram nesse meio-tempo.",
  "The server offers no sign-in.": "O servidor não oferece login.",
  "No app opens this link.": "Nenhum app abre este link.",
  "Skill name must be at most 80 characters.":
    "O nome da habilidade deve ter no máximo 80 caracteres.",
  "Skill description must be at most 2000 characters.":
    "A descrição da habilidade deve ter no máximo 2000 caracteres.",
  "Move your unsent messages?": "Levar suas mensagens não enviadas?",
  "Messages and drafts for the server {from} are still on this device. You can move them to {to}.":
    "Mensagens e rascunhos para o servidor {from} ainda estão neste dispositivo. Você pode levá-los para {to}.",
  "Leave them": "Deixar lá",
  Move: "Levar",
  "This email already has an account. Sign in the way you did before.":
    "Este e-mail já tem uma conta. Entre da mesma forma que antes.",
  "Confirm your email address at the other service first.":
    "Primeiro, confirme seu e-mail no outro serviço.",
  "The sign-in was not completed. Try again.": "O login não foi concluído. Tente novamente.",
  "Somebody else on Tuvi already uses that account. Choose another one.":
    "Outra pessoa já usa essa conta no Tuvi. Escolha outra.",
  "The email addresses differ. Sign in there with the one of this account.":
    "Os e-mails são diferentes. Entre lá com o e-mail desta conta.",
  "The other service did not share your email address. Allow that there.":
    "O outro serviço não compartilhou seu e-mail. Permita isso lá.",
  "The other service did not let you in. Try again or choose another way.":
    "O outro serviço não permitiu a entrada. Tente novamente ou escolha outra forma.",
  "That was another account. Sign in again with the one you use here.":
    "Essa era outra conta. Entre de novo com a que você usa aqui.",
};
