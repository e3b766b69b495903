import type { Recorder } from "./recorder";

let isRefused = false;

async function hasAccess(): Promise<boolean> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
    for (const track of stream.getTracks()) track.stop();
    isRefused = false;
  } catch {
    isRefused = true;
  }
  return !isRefused;
}

/** A sixth of a second: whoever looks five times in one misses no short word. */
const SAMPLES = 8192;

/** The loudness of what a stream carries now, in decibels. */
function meterOf(stream: MediaStream) {
  const context = new AudioContext();
  const analyser = context.createAnalyser();
  analyser.fftSize = SAMPLES;
  context.createMediaStreamSource(stream).connect(analyser);
  const samples = new Float32Array(analyser.fftSize);
  const level = () => {
    analyser.getFloatTimeDomainData(samples);
    const power = samples.reduce((sum, sample) => sum + sample * sample, 0) / samples.length;
    return 10 * Math.log10(power || 1e-16);
  };
  return { level, close: () => context.close() };
}

async function base64Of(blob: Blob): Promise<string> {
  const bytes = new Uint8Array(await blob.arrayBuffer());
  const pieces: string[] = [];
  for (let at = 0; at < bytes.length; at += 8192) {
    pieces.push(String.fromCharCode(...bytes.subarray(at, at + 8192)));
  }
  return btoa(pieces.join(""));
}

export const recorder: Recorder = {
  isAllowed: hasAccess,
  askPermission: hasAccess,
  isRefused: () => isRefused,
  openSettings: async () => {},
  start: async () => {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
    const meter = meterOf(stream);
    const media = new MediaRecorder(stream);
    media.start();
    return {
      level: () => (media.state === "recording" ? meter.level() : undefined),
      stop: async () => {
        const recorded = new Promise<Blob>((resolve) => {
          media.addEventListener("dataavailable", ({ data }) => resolve(data), { once: true });
        });
        media.stop();
        const blob = await recorded;
        for (const track of stream.getTracks()) track.stop();
        await meter.close();
        return blob.size > 0 ? base64Of(blob) : undefined;
      },
    };
  },
};
