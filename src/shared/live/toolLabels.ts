/**
 * What a tool is called where people see it: "Search the web", "Pesquisar na web".
 * A stored step keeps the label of the day it was made, so labels are also read backwards.
 */

type Labels = readonly [english: string, portuguese: string];

const TOOL_LABELS: ReadonlyMap<string, Labels> = new Map([
  ["generate_image", ["Generate an image", "Gerar uma imagem"]],
  ["generate_video", ["Generate a video", "Gerar um vídeo"]],
  ["computer_observe", ["Look at the screen", "Olhar a tela"]],
  ["computer_act", ["Operate the computer", "Usar o computador"]],
  ["browser_navigate", ["Open a page", "Abrir uma página"]],
  ["browser_snapshot", ["Read the page", "Ler a página"]],
  ["browser_act", ["Use the page", "Usar a página"]],
  ["list_files", ["List files", "Listar arquivos"]],
  ["read_file", ["Read a file", "Ler um arquivo"]],
  ["write_file", ["Write a file", "Escrever um arquivo"]],
  ["attach_file", ["Attach a file", "Anexar um arquivo"]],
  ["create_document", ["Create a document", "Criar um documento"]],
  ["shell", ["Terminal", "Terminal"]],
  ["user_computer_shell", ["Terminal on your computer", "Terminal no seu computador"]],
  ["open_path", ["Open a file", "Abrir um arquivo"]],
  ["launch_app", ["Open an app", "Abrir um aplicativo"]],
  ["request_takeover", ["Ask you to take over", "Pedir para você assumir"]],
  ["connect_app", ["Connect an app", "Conectar um aplicativo"]],
  ["ask_user", ["Ask you", "Perguntar a você"]],
  ["message_user", ["Message you", "Enviar mensagem a você"]],
  ["request_secret", ["Request a secret", "Pedir um segredo"]],
  ["generate_secret", ["Generate a secret", "Gerar um segredo"]],
  ["list_secrets", ["List secrets", "Listar segredos"]],
  ["secret_request", ["Secret request", "Pedido de segredo"]],
  ["forget_secret", ["Forget a secret", "Esquecer um segredo"]],
  ["render_plot", ["Draw a chart", "Criar um gráfico"]],
  ["add_mcp_server", ["Add a connection", "Adicionar uma conexão"]],
  ["remember", ["Remember", "Lembrar"]],
  ["save_shared_memory", ["Save to shared memory", "Salvar na memória compartilhada"]],
  ["save_memory", ["Save to memory", "Salvar na memória"]],
  ["recall_memory", ["Recall memory", "Consultar a memória"]],
  ["forget_memory", ["Forget memory", "Esquecer da memória"]],
  ["web_search", ["Search the web", "Pesquisar na web"]],
  ["web_fetch", ["Read a web page", "Ler uma página da web"]],
  ["search_history", ["Search history", "Pesquisar no histórico"]],
  ["read_history", ["Read history", "Ler o histórico"]],
  ["cloud_agent_launch", ["Start a cloud agent", "Iniciar um agente na nuvem"]],
  ["cloud_agent_status", ["Check a cloud agent", "Verificar um agente na nuvem"]],
  ["cloud_agent_reply", ["Reply to a cloud agent", "Responder a um agente na nuvem"]],
  ["cloud_agent_cancel", ["Cancel a cloud agent", "Cancelar um agente na nuvem"]],
  ["request_purchase", ["Request a purchase", "Solicitar uma compra"]],
  ["purchase_status", ["Check a purchase", "Verificar uma compra"]],
  ["paid_request", ["Paid request", "Solicitação paga"]],
  ["task_catalog", ["Task catalog", "Catálogo de tarefas"]],
  ["scratchpad_list", ["List notes", "Listar anotações"]],
  ["scratchpad_add", ["Add a note", "Adicionar uma anotação"]],
  ["scratchpad_update", ["Update a note", "Atualizar uma anotação"]],
  ["scratchpad_complete", ["Complete a note", "Concluir uma anotação"]],
  ["scratchpad_remove", ["Remove a note", "Remover uma anotação"]],
  ["board_tickets", ["List tickets", "Listar tickets"]],
  ["ticket_get", ["Open a ticket", "Abrir um ticket"]],
  ["ticket_create", ["Create a ticket", "Criar um ticket"]],
  ["ticket_update", ["Update a ticket", "Atualizar um ticket"]],
  ["ticket_comment", ["Comment on a ticket", "Comentar em um ticket"]],
  ["schedule_create", ["Create a routine", "Criar uma rotina"]],
  ["schedule_list", ["List routines", "Listar rotinas"]],
  ["schedule_update", ["Update a routine", "Atualizar uma rotina"]],
  ["schedule_cancel", ["Cancel a routine", "Cancelar uma rotina"]],
  ["call_user", ["Call you", "Ligar para você"]],
  ["end_call", ["End the call", "Encerrar a ligação"]],
  ["skill_read", ["Read a skill", "Ler uma habilidade"]],
  ["skill_create", ["Create a skill", "Criar uma habilidade"]],
  ["skill_update", ["Update a skill", "Atualizar uma habilidade"]],
  ["skill_delete", ["Delete a skill", "Excluir uma habilidade"]],
  ["run_subagent", ["Delegate to a helper", "Delegar a um ajudante"]],
  ["propose_instructions_update", ["Propose new instructions", "Propor novas instruções"]],
  ["create_space", ["Create a space", "Criar um espaço"]],
  ["spawn_bot", ["Create a colleague", "Criar um colega"]],
  ["update_bot", ["Update a colleague", "Atualizar um colega"]],
  ["list_fleet", ["List colleagues", "Listar colegas"]],
  ["create_group", ["Create a group", "Criar um grupo"]],
  ["update_group", ["Update a group", "Atualizar um grupo"]],
  ["organize_bot", ["Organize the sidebar", "Organizar a barra lateral"]],
  [
    "set_child_instructions",
    ["Set a colleague's instructions", "Definir as instruções de um colega"],
  ],
  ["set_child_bot_model", ["Set a colleague's model", "Definir o modelo de um colega"]],
  ["create_child_routine", ["Create a colleague's routine", "Criar a rotina de um colega"]],
  ["archive_bot", ["Archive a colleague", "Arquivar um colega"]],
  ["message_bot", ["Message a colleague", "Enviar mensagem a um colega"]],
  ["handoff_to_bot", ["Hand off to a colleague", "Passar para um colega"]],
  ["connect_agent", ["Connect an agent", "Conectar um agente"]],
  ["respond_agent_connection", ["Answer an agent connection", "Responder a uma conexão de agente"]],
  ["message_agent", ["Message an agent", "Enviar mensagem a um agente"]],
]);

const OTHER_TOOL: Labels = ["Use a tool", "Usar uma ferramenta"];

export const LABELLED_TOOL_NAMES: readonly string[] = [...TOOL_LABELS.keys()];

export function isEnglishLocale(locale: string | undefined): boolean {
  return locale?.trim().toLowerCase().split(/[-_]/, 1)[0] === "en";
}

export function toolLabel(name: string, locale?: string): string {
  const labels = TOOL_LABELS.get(name) ?? OTHER_TOOL;
  return isEnglishLocale(locale) ? labels[0] : labels[1];
}

export function humanizeToolName(name: string): string {
  const words = name.replaceAll("_", " ").trim().toLowerCase();
  return words ? words.charAt(0).toUpperCase() + words.slice(1) : name;
}

export function toolNameForLabel(label: string): string | undefined {
  return NAMES_BY_LABEL.get(label);
}

/** Old messages may hold a tool's name, or its name in words, where a label stands today. */
export function toolNameForStoredLabel(label: string): string | undefined {
  return toolNameForLabel(label) ?? NAMES_BY_OLD_LABEL.get(label);
}

const NAMES_BY_LABEL = firstOf(
  [...TOOL_LABELS].flatMap(([name, labels]) => labels.map((label) => [label, name] as const)),
);
const NAMES_BY_OLD_LABEL = firstOf(
  LABELLED_TOOL_NAMES.flatMap((name) => [
    [name, name] as const,
    [humanizeToolName(name), name] as const,
  ]),
);

function firstOf(pairs: (readonly [string, string])[]): ReadonlyMap<string, string> {
  return new Map(pairs.reverse());
}

const TOOL_NAME = /^[A-Za-z][A-Za-z0-9]*(?:_[A-Za-z0-9]+)+$/;

/** Gives a stored step its label in the reader's language. */
export function localizeStepLabel(label: string, locale?: string): string {
  if (OTHER_TOOL.includes(label)) return toolLabel("", locale);
  const name = toolNameForStoredLabel(label) ?? (TOOL_NAME.test(label) ? label : undefined);
  return name === undefined ? label : toolLabel(name, locale);
}
