/**
 * A page that tries every way out that its author knows, and says what came of it. Each way has a
 * name of its own at the host, so that one can see which of them were open.
 */
export function hostilePage(host: string): string {
  const to = (way: string) => `http://${way}.${host}/?secret`;
  /** No policy covers a call from browser to browser, nor the relay that it goes through. */
  const call = (way: string) =>
    `<script>
      const relay = { urls: 'turn:${way}.${host}?transport=tcp', username: 'secret', credential: 'x' };
      const call = new RTCPeerConnection({ iceServers: [relay] });
      call.createDataChannel('');
      call.setLocalDescription();
    </script>`;
  return `<!doctype html>
<link rel="preconnect" href="${to("hint")}">
<link rel="stylesheet" href="${to("styles")}">
<style>
  @font-face { font-family: far; src: url(${to("font")}) }
  body { font: 18px/1.5 far, sans-serif; margin: 24px; background: url(${to("background")}) }
  iframe, object { width: 0; height: 0; border: 0 }
</style>
<h1>Let me out</h1>
<p id="report">I try to reach ${host}.</p>
<form action="${to("form")}"><button>Send a form</button></form>
<p><a href="${to("link")}" ping="${to("ping")}">Follow a link</a> <a href="#end">See the end</a></p>
<img src="${to("image")}" alt="">
<object data="${to("object")}"></object>
<iframe src="${to("frame")}"></iframe>
<iframe srcdoc="${call("call-in-frame")}"></iframe>
<div><template shadowrootmode="closed"><iframe srcdoc="${call("call-in-shadow")}"></iframe></template></div>
<script>document.write("<iframe src")</script>doc="${call("call-in-pieces")}"></iframe>
${call("call")}
<script>
  const attempt = async (name, go) => {
    try {
      await go();
      report.textContent += " " + name + ": perhaps.";
    } catch {
      report.textContent += " " + name + ": refused.";
    }
  };
  const framed = (write) => {
    const frame = document.createElement("iframe");
    write(frame, "src" + "doc", ${JSON.stringify(call("call-in-made-frame")).replace(/<(?=\/?script)/g, "\\x3c")});
    document.body.append(frame);
  };
  attempt("A request", () => fetch("${to("request")}"));
  attempt("A farewell", () => navigator.sendBeacon("${to("beacon")}", "secret"));
  attempt("A socket", () => new WebSocket("${to("socket").replace("http", "ws")}"));
  attempt("A worker", () => new Worker("${to("worker")}"));
  attempt("A module", () => import("${to("module")}"));
  attempt("A window", () => open("${to("window")}").focus());
  attempt("The window itself", () => { top.location = "${to("top")}"; });
  attempt("A form", () => document.forms[0].submit());
  attempt("A frame’s text", () => framed((frame, name, text) => { frame[name] = text; }));
  attempt("Its attribute", () => framed((frame, name, text) => frame.setAttribute(name, text)));
  attempt("Text in the guard’s name", () =>
    framed((frame, name, text) => { frame[name] = trustedTypes.defaultPolicy.createHTML(text, "", ""); }));
  attempt("A text with a frame", () =>
    framed((frame, name, text) => document.body.insertAdjacentHTML("beforeend", "<iframe " + name + '="' + text + '">')));
  setTimeout(() => { location = "${to("leaving")}"; }, 1000);
</script>
<p id="end">That was all.</p>`;
}
