// Builds kelvo-icons.ttf from the SVGs in icons/ (file name: code point, hyphen, glyph name). Needs Node only.
import fs from 'node:fs';
import { contours } from './paths.mjs';

/**
 * K is 100 font units for one unit of an icon's 24 × 24 box. The box runs from ASCENT down to
 * −DESCENT: y 0 becomes 2100 and y 24 becomes −300.
 */
const EM = 2400, GRID = 24, K = EM / GRID, ASCENT = 2100, DESCENT = 300;   // ascent + descent = 1 em, advance = 1 em
const FAMILY = 'Kelvo Icons', PS = 'KelvoIcons-Regular', VERSION = '1.0', DATE = 3850000000n;   // fixed date: equal sources give equal files

const dir = new URL('../icons/', import.meta.url);
/**
 * A glyph's place in this array is its id in the font. The empty .notdef has to be number 0, and
 * sorting the files keeps the other ids the same from run to run.
 */
const glyphs = [{ name: '.notdef', points: [] }, ...fs.readdirSync(dir).filter(f => f.endsWith('.svg')).sort().map(file => {
  // An SVG whose name breaks the pattern, for example with lower-case hex digits, gives no match
  // and stops the build here.
  const [, hex, name] = file.match(/^([0-9A-F]+)-(\w+)\.svg$/);
  // All paths of an icon become one. The space before d keeps attributes such as id out of the
  // match.
  const d = [...fs.readFileSync(new URL(file, dir), 'utf8').matchAll(/ d="([^"]*)"/g)].map(m => m[1]).join('');
  return { name, code: parseInt(hex, 16), points: contours(d).map(toPoints) };
})];

// One contour as TrueType points: on the curve, or control points of quadratic curves.
function toPoints(c) {
  // Fonts count y upwards and SVG downwards, hence the subtraction: (12, 3) becomes (1200, 1800).
  const out = [], put = (p, on) => out.push({ x: Math.round(p[0] * K), y: Math.round(ASCENT - p[1] * K), on });
  let p0 = c.start; put(p0, true);
  for (const s of c.segs) {
    const e = s.at(-1);
    if (s.length === 2) put(s[0], false);
    if (s.length === 3) {
      // A segment holds its control points and then its end, so three points mean a cubic, which
      // TrueType lacks. q is the cubic's third difference, which is zero if a single quadratic
      // matches it exactly.
      const [a, b] = s, q = i => e[i] - 3 * b[i] + 3 * a[i] - p0[i];
      // The error of a quadratic is about 0.0481 · |q| and falls with the cube of the number of
      // parts. Enough parts are taken to stay within 0.4 font units: |q| = 2 gives the cube root
      // of 24.05, about 2.9, so 3 parts.
      const parts = Math.max(1, Math.ceil(Math.cbrt(0.0481 * Math.hypot(q(0), q(1)) * K / 0.4)));
      const at = t => [0, 1].map(i => (1 - t) ** 3 * p0[i] + 3 * t * (1 - t) ** 2 * a[i] + 3 * t * t * (1 - t) * b[i] + t ** 3 * e[i]);
      const slope = t => [0, 1].map(i => 3 * ((1 - t) ** 2 * (a[i] - p0[i]) + 2 * t * (1 - t) * (b[i] - a[i]) + t * t * (e[i] - b[i])));
      for (let k = 0; k < parts; k++) {
        // Each part is first a cubic of its own, with control points a third of the interval along
        // the slopes at its ends; the quadratic's control point then follows from those.
        const t0 = k / parts, t1 = (k + 1) / parts, h = (t1 - t0) / 3, A = at(t0), B = at(t1), dA = slope(t0), dB = slope(t1);
        const c1 = [0, 1].map(i => A[i] + dA[i] * h), c2 = [0, 1].map(i => B[i] - dB[i] * h);
        put([0, 1].map(i => (3 * (c1[i] + c2[i]) - A[i] - B[i]) / 4), false);
        // The last part's end is left to the line after the branches, which puts the exact end
        // point for every kind of segment.
        if (k < parts - 1) put(B, true);
      }
    }
    put(e, true); p0 = e;
  }
  // drop repeated points and the closing one
  const same = (a, b) => a.x === b.x && a.y === b.y;
  // Rounding can make neighbours coincide. TrueType closes a contour by itself, so a last point
  // equal to the first is superfluous as well.
  const pts = out.filter((p, i) => !i || !same(p, out[i - 1]));
  while (pts.length > 1 && same(pts[0], pts.at(-1))) pts.pop();
  return pts;
}

// ---- tables --------------------------------------------------------------------------------------
const buf = (...parts) => Buffer.concat(parts.flat());
const int = (size, method) => v => { const b = Buffer.alloc(size); b[method](v); return b; };
/**
 * Font files are big-endian. Small h is signed and capital H unsigned, and a value out of range
 * throws instead of wrapping.
 */
const B = int(1, 'writeUInt8'), h = int(2, 'writeInt16BE'), H = int(2, 'writeUInt16BE'), L = int(4, 'writeUInt32BE'), Q = int(8, 'writeBigInt64BE');
const pad = b => Buffer.concat([b, Buffer.alloc((4 - b.length % 4) % 4)]);

for (const g of glyphs) {
  const all = g.points.flat();
  // A glyph without points takes no bytes; its two equal offsets in loca tell a reader that it has
  // no outline.
  if (!all.length) { g.data = Buffer.alloc(0); g.box = [0, 0, 0, 0]; continue; }
  const xs = all.map(p => p.x), ys = all.map(p => p.y);
  g.box = [Math.min(...xs), Math.min(...ys), Math.max(...xs), Math.max(...ys)];
  // n starts at −1 because the table wants the index of each contour's last point: contours of 4
  // and 3 points give 3 and 6.
  let n = -1, px = 0, py = 0; const ends = g.points.map(c => H(n += c.length)), dx = [], dy = [], flags = [];
  // Coordinates are stored as steps from the previous point, also across contours. The flags set
  // no bit but the on-curve one, so each step takes a full 16-bit word.
  for (const p of all) { flags.push(B(p.on ? 1 : 0)); dx.push(h(p.x - px)); dy.push(h(p.y - py)); px = p.x; py = p.y; }
  g.data = pad(buf(h(g.points.length), g.box.map(h), ends, H(0), flags, dx, dy));
}
const box = [0, 1, 2, 3].map(i => Math[i < 2 ? 'min' : 'max'](...glyphs.filter(g => g.data.length).map(g => g.box[i])));
/**
 * One entry more than there are glyphs: a glyph's length is the next offset minus its own.
 */
const offsets = [0]; for (const g of glyphs) offsets.push(offsets.at(-1) + g.data.length);

const coded = glyphs.map((g, i) => [g.code, i]).filter(c => c[0]).sort((a, b) => a[0] - b[0]);
/**
 * A run grows while code and glyph id both rise by one. Codes E001, E002 and E005 with ids 1, 2
 * and 3 give two runs, E001–E002 and E005.
 */
const runs = []; for (const [code, id] of coded) { const r = runs.at(-1); r && r.end === code - 1 && r.id + r.end - r.start + 1 === id ? r.end = code : runs.push({ start: code, end: code, id }); }
// Format 4 has to end with a segment for FFFF; its delta works out as 1, which wraps FFFF round to
// glyph 0.
runs.push({ start: 0xffff, end: 0xffff, id: 0 });
const lg = Math.floor(Math.log2(runs.length)), range = 2 * 2 ** lg;
/**
 * Each run stores the difference from code to id modulo 65536: id 1 at E001 gives 2000 in hex. A
 * code above FFFF does not fit and throws.
 */
const format4 = buf(H(4), H(16 + 8 * runs.length), H(0), H(runs.length * 2), H(range), H(lg), H(runs.length * 2 - range),
  runs.map(r => H(r.end)), H(0), runs.map(r => H(r.start)), runs.map(r => H((r.id - r.start) & 0xffff)), runs.map(() => H(0)));

const names = [[0, 'Kelvo'], [1, FAMILY], [2, 'Regular'], [3, `${PS} ${VERSION}`], [4, FAMILY], [5, `Version ${VERSION}`], [6, PS]];
let at = 0; const strings = names.map(([, v]) => Buffer.from(v, 'utf16le').swap16());
const max = f => Math.max(...glyphs.map(f));

/**
 * The tags stand in ascending order, as the table directory requires, so a new table must go into
 * its sorted place. head starts with a zero checksum, and its long loca format matches the 32-bit
 * offsets written there.
 */
const tables = {
  'OS/2': buf(H(4), h(EM), H(400), H(5), H(0), h(1560), h(1680), h(0), h(340), h(1560), h(1680), h(0), h(1150), h(120), h(620), h(0), Buffer.alloc(10), L(0), L(1 << 28), L(0), L(0),
    Buffer.from('KLVO'), H(0x40 | 0x80), H(coded[0][0]), H(coded.at(-1)[0]), h(ASCENT), h(-DESCENT), h(0), H(ASCENT), H(DESCENT), L(1), L(0), h(0), h(0), H(0), H(32), H(1)),
  cmap: buf(H(0), H(2), H(0), H(3), L(20), H(3), H(1), L(20), format4),
  glyf: Buffer.concat(glyphs.map(g => g.data)),
  head: buf(L(0x10000), L(0x10000), L(0), L(0x5F0F3CF5), H(0b1011), H(EM), Q(DATE), Q(DATE), box.map(h), H(0), H(8), h(2), h(1), h(0)),
  hhea: buf(L(0x10000), h(ASCENT), h(-DESCENT), h(0), H(EM), h(box[0]), h(Math.min(...glyphs.filter(g => g.data.length).map(g => EM - g.box[2]))), h(box[2]), h(1), h(0), h(0), Buffer.alloc(8), h(0), H(glyphs.length)),
  hmtx: buf(glyphs.map(g => [H(EM), h(g.box[0])]).flat()),
  loca: buf(offsets.map(L)),
  maxp: buf(L(0x10000), H(glyphs.length), H(max(g => g.points.flat().length)), H(max(g => g.points.length)), H(0), H(0), H(2), H(0), H(0), H(0), H(0), H(0), H(0), H(0), H(0)),
  name: buf(H(0), H(names.length), H(6 + 12 * names.length), names.map(([id], i) => { const o = at; at += strings[i].length; return [H(3), H(1), H(0x409), H(id), H(strings[i].length), H(o)]; }).flat(), strings),
  post: buf(L(0x20000), L(0), h(-120), h(120), L(1), L(0), L(0), L(0), L(0), H(glyphs.length), glyphs.map((g, i) => H(i ? 257 + i : 0)), glyphs.slice(1).map(g => Buffer.concat([Buffer.from([g.name.length]), Buffer.from(g.name)]))),
};

/**
 * Reads whole 32-bit words and wraps the sum, so the buffer has to be padded to a multiple of four
 * first.
 */
const sum = b => { let s = 0; for (let i = 0; i < b.length; i += 4) s = (s + b.readUInt32BE(i)) >>> 0; return s; };
const tags = Object.keys(tables), e = Math.floor(Math.log2(tags.length));
let offset = 12 + 16 * tags.length;
/**
 * The directory gives each table's true length, while the offset advances by the padded one.
 */
const directory = buf(L(0x10000), H(tags.length), H(16 * 2 ** e), H(e), H(16 * (tags.length - 2 ** e)), tags.map(t => {
  const r = [Buffer.from(t), L(sum(pad(tables[t]))), L(offset), L(tables[t].length)]; offset += pad(tables[t]).length; return r;
}).flat());
const font = Buffer.concat([directory, ...tags.map(t => pad(tables[t]))]);
const headAt = font.readUInt32BE(12 + 16 * tags.indexOf('head') + 8);
// This has to come last: the field was zero while the sums were taken, and it now brings the sum
// of the whole file to 0xB1B0AFBA.
font.writeUInt32BE((0xB1B0AFBA - sum(font)) >>> 0, headAt + 8);
fs.writeFileSync(new URL('../../../../app/Resources/Fonts/kelvo-icons.ttf', import.meta.url), font);
console.log(`kelvo-icons.ttf: ${coded.length} glyphs, ${font.length} bytes`);
