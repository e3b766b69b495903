/** The outside apps of this server. Most have a logo; who has none shows the first letter. */
import type { ConnectionCatalogItem } from "@/contract/integrations/connections";

const NAMES =
  "Gmail|Google Calendar|Google Drive|Slack|Notion|Google Docs|Google Sheets|Outlook|Calendar|Weather|Trello|Asana|Todoist|Linear|Jira|Airtable|Dropbox|OneDrive|Box|Zoom|Teams|Discord|Telegram|WhatsApp Business|Intercom|Zendesk|HubSpot|Salesforce|Pipedrive|Mailchimp|Klaviyo|Stripe|Xero|QuickBooks|Square|PayPal|Shopify|Figma|Canva|Miro|GitHub|GitLab|Bitbucket|Sentry|Datadog|PagerDuty|Vercel|Cloudflare|Supabase|BigQuery|Snowflake|Typeform|Calendly|DocuSign|Evernote|Readwise|Spotify|YouTube|Reddit|Hacker News|RSS|Wikipedia|Maps|Public transport timetables of the whole country|天气|Погода|Recipes|Fitness|Library|Photos";

const NO_SIGN_IN = new Set(["Weather", "Hacker News", "RSS", "Wikipedia", "天气", "Погода"]);
const NO_LOGO = new Set(["RSS", "Library", "Recipes", "天气", "Погода"]);

const slugOf = (name: string, at: number) =>
  name.toLowerCase().replace(/[^a-z0-9]+/g, "_") === "_"
    ? `app_${at}`
    : name.toLowerCase().replace(/[^a-z0-9]+/g, "_");

const SHAPES = [
  '<circle cx="16" cy="16" r="9"/>',
  '<rect x="8" y="8" width="16" height="16" rx="4"/>',
  '<path d="M16 6 26 24H6z"/>',
  '<path d="M7 9h18v4H7zm0 7h18v4H7z"/>',
  '<path d="M16 5l10 11-10 11L6 16z"/>',
  '<circle cx="11" cy="16" r="5"/><circle cx="21" cy="16" r="5"/>',
  '<path d="M8 8h7v7H8zm9 9h7v7h-7z"/>',
];

/** A picture of its own for each number. */
export function drawnLogo(at: number): string {
  const color = `hsl(${(at * 47) % 360} 65% 48%)`;
  const shape = SHAPES[at % SHAPES.length];
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32" fill="${color}">${shape}</svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}

export const APPS: readonly Omit<ConnectionCatalogItem, "connected">[] = NAMES.split("|").map(
  (name, at) => ({
    connectorId: "composio",
    slug: slugOf(name, at),
    name,
    logo: NO_LOGO.has(name) ? null : drawnLogo(at),
    noAuth: NO_SIGN_IN.has(name),
  }),
);

/** What bots can do with an app. */
export const toolsOf = (slug: string) =>
  slug === "library"
    ? []
    : ["search", "read_item", "create_item", "update_item", "share_with_people"].map((tool) => ({
        name: `${slug}_${tool}`,
        description: "",
      }));
