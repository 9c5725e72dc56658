// Every picture of Kelvo's interface besides the icon font. Sizes are canvas units; a sprite is [name, width, height, drawing, pixels per unit].
import { icons } from './icons.mjs';
import { outline } from './outline.mjs';
import { circle, n, pt, rr } from './geometry.mjs';
import { at, blurred, group, line, linear, path, radial, shaded, within } from './svg.mjs';
import { boy, boyFigure, face, girl, girlFigure, hairBack, hairFront, neck } from './people.mjs';
import { text } from './lettering.mjs';

export const C = { ink: '#1f1f1f', gray60: '#5c5c5c', gray40: '#adadad', gray20: '#ebebeb', gray10: '#f5f5f5', white: '#fff', blue: '#0096fa', pale: '#e9f5fe', red: '#ff2b00', heart: '#ff4060' };
const s = (d, w = 2) => ['s', d, w], f = d => ['f', d];
const extra = {
  Comment: [s('M6 3.6H18A3 3 0 0 1 21 6.6V14A3 3 0 0 1 18 17H12.6L8 20.8V17H6A3 3 0 0 1 3 14V6.6A3 3 0 0 1 6 3.6Z'), f(circle(8, 10.3, 1.3)), f(circle(12, 10.3, 1.3)), f(circle(16, 10.3, 1.3))],
  LogOut: [s('M13.4 3.4H7A3 3 0 0 0 4 6.4V17.6A3 3 0 0 0 7 20.6H13.4'), s('M10.4 12H20.8M16.4 7.2L21.2 12L16.4 16.8')],
  // One more on the stage: it stands for inviting a friend and for placing a model.
  AddPerson: [s(circle(9, 8, 3.6)), s('M2.4 19.4C2.4 16 5.2 14.4 9 14.4C12.8 14.4 15.6 16 15.6 19.4'), s('M19.2 7V13M16.2 10H22.2')],
  Jump: [s('M6.2 10.6L12 4.8L17.8 10.6M6.2 16.8L12 11L17.8 16.8', 2.4), s('M8.4 20.6H15.6', 2.2)],
};
export const glyph = name => outline(extra[name] ?? icons.find(i => i[1] === name)[2]);
// An icon of the given size whose box starts at (x, y).
export const icon = (name, x, y, size, color) => path(glyph(name), color, `transform="translate(${n(x)} ${n(y)}) scale(${n(size / 24)})"`);

// White on any picture: a tight shadow gives the edge, a wide one the ground.
const onPicture = (name, box, size) => {
  const o = (box - size) / 2, dark = '#0a1830';
  const halo = path(glyph(name), dark, `stroke="${dark}" stroke-width="0.9" stroke-linejoin="round" transform="translate(${n(o)} ${n(o + 0.08)}) scale(${n(size / 24)})"`);
  return blurred(0.6, halo).replace('<g filter', '<g opacity=".5" filter') + blurred(0.2, halo).replace('<g filter', '<g opacity=".66" filter') + icon(name, o, o, size, C.white);
};
const shadowOf = (d, sd, dy, a) => blurred(sd, path(d, '#0b2540', `transform="translate(0 ${dy})"`)).replace('<g filter', `<g opacity="${a}" filter`);

// ---- controls ------------------------------------------------------------------------------------
const glass = (c, r) => path(circle(c, c, r), '#10182a', 'opacity=".3"') + `<circle cx="${c}" cy="${c}" r="${n(r - 0.3)}" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width=".6"/>`;
const stick = () => glass(20, 19.4) + [0, 90, 180, 270].map(a => line('M-1.8 -13.6L0 -15.4L1.8 -13.6', '#fff', 0.9, `transform="translate(20 20) rotate(${a})" opacity=".9"`)).join('');
const knob = () => { const [g, d] = linear([[0, '#fff'], [1, '#e6eef6']]); return d + shadowOf(circle(7, 7, 5.9), 0.5, 0.35, 0.4) + path(circle(7, 7, 6), g) + `<circle cx="7" cy="7" r="3.6" fill="none" stroke="${C.blue}" stroke-opacity=".28" stroke-width=".5"/>`; };
const shutter = () => shadowOf(circle(16, 16, 14.6), 0.6, 0.3, 0.35) + path(circle(16, 16, 14.8), '#10182a', 'opacity=".25"') + `<circle cx="16" cy="16" r="14.4" fill="none" stroke="#fff" stroke-width="1.5"/>` + path(circle(16, 16, 11.9), '#fff');
const closer = right => {
  const d = right ? 'M8 0H5A5 5 0 0 0 0 5V19A5 5 0 0 0 5 24H8Z' : 'M0 0H3A5 5 0 0 1 8 5V19A5 5 0 0 1 3 24H0Z';
  return path(d, '#fff') + line(right ? 'M3.3 9.6L5.7 12L3.3 14.4' : 'M4.7 9.6L2.3 12L4.7 14.4', C.gray60, 1);
};
const gift = () => {
  return [...Array(12)].map((_, i) => path(circle(...pt(6, 6, 4.5, i * 30), 1.35), C.heart)).join('') + path(circle(6, 6, 4.8), C.heart) + `<circle cx="6" cy="6" r="4.4" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width=".3"/>`
    + path('M6 5.5C4.9 3.7 2.9 3.4 2.7 4.4C2.5 5.3 2.6 6.4 3 6.9C3.6 7.3 5 6.8 6 5.5C7 6.8 8.4 7.3 9 6.9C9.4 6.4 9.5 5.3 9.3 4.4C9.1 3.4 7.1 3.7 6 5.5Z', '#fff')
    + path('M5.4 6.2L4 9.2L5.3 8.8L6 9.7L6.7 8.8L8 9.2L6.6 6.2Z', '#ffd5dd') + path(circle(6, 5.6, 0.95), '#fff') + path(circle(6, 5.6, 0.5), C.heart);
};

// ---- people --------------------------------------------------------------------------------------
const people = {
  girl, boy,
  mint: { ...girl, hair: '#7ccfc0', hairShade: '#4ba698', hairDeep: '#3a8a80', hairLight: '#b4eadf', iris: '#a2406f', irisLight: '#ff9fc3', brow: '#3c8377' },
  violet: { ...girl, hair: '#a58be0', hairShade: '#7a60bb', hairDeep: '#624a9e', hairLight: '#cdbbf4', iris: '#7a4ac0', irisLight: '#dcb1ff', brow: '#5f489c', skin: '#f3c9a8', skinShade: '#dd9f7c' },
  sand: { ...boy, hair: '#e3c07a', hairShade: '#bd924c', hairLight: '#f6dfa8', iris: '#2d7d57', irisLight: '#8fdcb0', brow: '#8c6a35', lash: '#4a3520' },
  rose: { ...boy, hair: '#d66f78', hairShade: '#a94a58', hairLight: '#f2a0a3', iris: '#31589f', irisLight: '#8fbaf5', brow: '#8a3a48', skin: '#c98f6b', skinShade: '#a56c4c' },
};
// Head and shoulders in a frame of w × h.
export const portrait = (who, w, h, ground, k = w / 150, mood) => {
  const p = people[who], top = p.long ? '#fff1d0' : C.blue, cloth = 'M-62 112C-60 82 -34 72 0 72C34 72 60 82 62 112V160H-62Z';
  return path(`M0 0H${w}V${h}H0Z`, ground) + at(w / 2, h * 0.47, k, hairBack(p), path(cloth, top), neck(p), face(p, mood), hairFront(p));
};

// ---- worlds --------------------------------------------------------------------------------------
const cloud = (x, y, k, a = 0.9) => group(`translate(${x} ${y}) scale(${k})`, path('M-10 4A4 4 0 0 1 -9 -3.6A5.4 5.4 0 0 1 1 -5.6A4.4 4.4 0 0 1 8.6 -2.4A3.3 3.3 0 0 1 9 4Z', '#fff', `opacity="${a}"`));
const tree = (x, y, k, a = '#57c7a2', b = '#37a585') => group(`translate(${x} ${y}) scale(${k})`, path('M-0.9 -6H0.9V0.4H-0.9Z', '#8a6a55'), shaded(circle(0, -10, 5.6, 6.4), a, b, 'M1.4 -18H9V0H-2C3 -4 4 -12 1.4 -18Z'));
const house = (x, y, k, wall = '#fff6e8', roof = '#ff8a7a') => group(`translate(${x} ${y}) scale(${k})`, path('M-7 -9H7V0H-7Z', wall), path('M2 -9H7V0H2Z', '#e9d9c4'), path('M-9 -8.4L-5.4 -14.4H5.4L9 -8.4Z', roof), path('M1.6 -14.4H5.4L9 -8.4H3.4Z', '#e06b60'), path('M-4.6 -6H-1V0H-4.6Z', '#7e9cc4'), path('M2.8 -6.4H5.4V-3.6H2.8Z', '#8fd0ff'));
export const world = (w = 120, h = 68, hz = 40) => {
  const [sky, d] = linear([[0, '#6cc3ff'], [0.62, '#c9ebff'], [1, '#f3fbff']]);
  return d + path(`M0 0H${w}V${h}H0Z`, sky) + cloud(w * 0.17, 12, 1.1) + cloud(w * 0.78, 9, 0.9) + cloud(w * 0.56, 19, 0.55, 0.7)
    + path(`M0 ${hz}C${w * 0.16} ${hz - 12} ${w * 0.3} ${hz - 11} ${w * 0.44} ${hz - 7}C${w * 0.58} ${hz - 3} ${w * 0.82} ${hz - 15} ${w} ${hz - 5}V${h}H0Z`, '#a6ddd8')
    + path(`M0 ${hz + 2}C${w * 0.25} ${hz - 5} ${w * 0.5} ${hz + 2} ${w} ${hz - 2}V${h}H0Z`, '#86d8a4')
    + house(w * 0.8, hz + 2, 1.05) + house(w * 0.92, hz + 4, 0.85, '#f1f6ff', '#5aa9f5') + tree(w * 0.08, hz + 5, 1.15) + tree(w * 0.2, hz + 3, 0.8, '#74d3a8', '#4fb48e') + tree(w * 0.69, hz + 3, 0.75, '#74d3a8', '#4fb48e')
    + path(`M${w * 0.536} ${hz + 0.1}C${w * 0.6} ${hz + 5} ${w * 0.3} ${hz + 9} ${w * 0.13} ${h}H${w * 0.89}C${w * 0.84} ${hz + 12} ${w * 0.63} ${hz + 6} ${w * 0.556} ${hz - 0.1}Z`, '#fbeccb');
};
const standing = (figure, x, y, height, flip = 1) => path(circle(x, y, height * 0.2, height * 0.035), '#1e4a44', 'opacity=".25"') + group(`translate(${x} ${y}) scale(${n(flip * height / 806)} ${n(height / 806)}) translate(-310 -838)`, figure());
// A fingertip at (x, y).
const finger = (x, y, k = 1) => group(`translate(${x} ${y}) rotate(-24) scale(${k})`,
  `<circle r="3.4" fill="#fff" opacity=".55"/><circle r="4.8" fill="none" stroke="#fff" stroke-width=".5" opacity=".8"/>`,
  shadowOf('M-1.9 1.9A1.9 1.9 0 0 1 1.9 1.9V9H7.6C9 9 9.6 10 9.4 11.4L8.4 19H-2.6L-6.2 12.6C-6.8 11 -4.6 10 -3.4 11.2L-1.9 12.6Z', 0.5, 0.5, 0.3),
  shaded('M-1.9 1.9A1.9 1.9 0 0 1 1.9 1.9V8.4C2.6 7.4 4.3 7.6 4.7 8.7C5.5 7.9 7 8.3 7.3 9.4C8.6 9 9.7 10 9.5 11.4L8.5 19H-2.6L-6.2 12.8C-6.8 11.2 -4.6 10.2 -3.4 11.4L-1.9 12.8Z', '#ffe6d8', '#f3bda6', 'M6.6 6H12V22H4C6.6 16 7 12 6.6 6Z'),
  line('M1.9 8.4V11.4M4.7 8.9V11.6M7.3 9.6V11.8', '#e5a58c', 0.45), path('M-3.2 18.6H9V23H-3.2Z', C.blue, `stroke="${C.blue}" stroke-width="1" stroke-linejoin="round"`));
const chip = (x, y, w, h, r, fill = '#fff', a = 1) => shadowOf(rr(x, y, w, h, r), 0.8, 0.5, 0.2) + path(rr(x, y, w, h, r), fill, a < 1 ? `opacity="${a}"` : '');
const corners = (x, y, w, h, l, c, sw) => line(`M${x} ${y + l}V${y}H${x + l}M${x + w - l} ${y}H${x + w}V${y + l}M${x + w} ${y + h - l}V${y + h}H${x + w - l}M${x + l} ${y + h}H${x}V${y + h - l}`, c, sw);
const frame = (w, h, ...c) => within(`M0 0H${w}V${h}H0Z`, ...c);

const tutorials = {
  TutorialJoystick: () => frame(120, 68, world(), standing(girlFigure, 70, 63, 46), line('M90 44H101M96.4 39.4L101 44L96.4 48.6', '#fff', 2), line('M53 38H49M51 46H44M54 54H50', '#fff', 1.3, 'opacity=".85"'),
    at(7, 33, 0.75, stick()), at(20.5, 40.5, 0.75, knob()), finger(27, 47, 0.86)),
  TutorialJump: () => frame(120, 68, world(), path(circle(56, 62.4, 8.6, 1.5), '#1e4a44', 'opacity=".28"'), line('M48 52V58M56 54.5V60.5M64 52V58', '#fff', 1.3, 'opacity=".9"'),
    group('translate(56 49) rotate(5) scale(.0533) translate(-310 -838)', girlFigure()), at(85, 37, 1, glass(11, 10.6), icon('Jump', 4.4, 4, 13.2, '#fff')), finger(98.4, 50, 0.86)),
  TutorialCamera: () => frame(120, 68, world(), standing(girlFigure, 46, 67, 52), standing(boyFigure, 67, 67, 52), path('M0 0H120V68H0ZM18 7V61H94V7Z', '#0d1b33', 'opacity=".38" fill-rule="evenodd"'),
    corners(18, 7, 76, 54, 7, '#fff', 1.5), at(97.6, 24, 0.62, shutter()), finger(108, 36, 0.78)),
  TutorialFilters: () => {
    const scene = world(60, 68, 40) + standing(girlFigure, 29, 92, 84);
    const strip = (x, over, a) => within(`M${x} 0H${x + 40}V68H${x}Z`, group(`translate(${x - 9} 0)`, scene), over ? `<rect x="${x}" width="40" height="68" fill="${over}" opacity="${a}" style="mix-blend-mode:multiply"/>` : '');
    return frame(120, 68, strip(0, '#ffcf94', 0.75), strip(40), strip(80, '#c0c6ff', 0.85), line('M40 0V68M80 0V68', '#fff', 0.9),
      chip(25, 51.6, 70, 12.4, 6.2), ['#ffb45c', '#ff8fa6', C.blue, '#8d8fe8', '#55c9a4'].map((c, i) => path(circle(34.5 + i * 12.75, 57.8, 3.7), c) + (i === 2 ? `<circle cx="${34.5 + i * 12.75}" cy="57.8" r="4.9" fill="none" stroke="${C.blue}" stroke-width=".7"/>` : '')).join(''));
  },
  TutorialAvatars: () => {
    const [g, d] = linear([[0, '#d8efff'], [1, '#eef8ff']]);
    const card = (who, x, y, ground, mood) => chip(x, y, 26, 31, 3.4) + group(`translate(${x + 1.2} ${y + 1.2})`, within(rr(0, 0, 23.6, 23.6, 2.4), portrait(who, 23.6, 23.6, ground, 0.152, mood))) + path(rr(x + 2.4, y + 26.6, 12, 1.8, 0.9), C.gray20) + icon('Heart', x + 20.4, y + 25.6, 3.8, C.heart);
    return frame(120, 68, d, path('M0 0H120V68H0Z', g), path(circle(104, 8, 22), '#fff', 'opacity=".5"'), path(circle(10, 64, 18), '#fff', 'opacity=".5"'),
      card('mint', 4, 3, '#dff6ef'), card('boy', 33, 3, '#e3e9fb', 'smile'), card('violet', 62, 3, '#efe8fd'), card('sand', 91, 3, '#fdf1d8'),
      card('rose', 4, 37, '#fde7e7'), card('girl', 33, 37, '#fdeedd', 'open'), card('boy', 62, 37, '#ddeefd', 'wink'), card('mint', 91, 37, '#e6f5ff', 'happy'),
      line('M57.6 59.6L67 68.4', '#0b2540', 5.4, 'opacity=".16"'), line('M57 58.2L66 66.6', C.ink, 4.6), within(circle(46, 48, 15.4), path('M0 0H120V68H0Z', '#fdeedd'), group('translate(28 29)', portrait('girl', 36, 38, '#fdeedd', 0.24, 'open'))), `<circle cx="46" cy="48" r="15.4" fill="none" stroke="#fff" stroke-width="3.6"/><circle cx="46" cy="48" r="15.4" fill="none" stroke="${C.blue}" stroke-width="2.4"/>`, line('M35.8 43.4A11.4 11.4 0 0 1 41.2 37.6', '#fff', 1.5));
  },
  TutorialWelcome: () => {
    const confetti = [[18, 14, '#ff4060', 20], [28, 24, '#ffc44d', 50], [37, 9, '#0096fa', -15], [86, 13, '#ffc44d', 10], [96, 24, '#ff4060', -30], [104, 12, '#55c9a4', 40], [12, 30, '#55c9a4', -40], [108, 32, '#0096fa', 65], [75, 7, '#ff8fa6', 30], [47, 6, '#a58be0', -50]];
    return frame(120, 68, world(),
      path('M25 64V32A35 29 0 0 1 95 32V64H86.4V32.6A26.4 21 0 0 0 33.6 32.6V64Z', '#fff'), path('M86.4 64V32.6A26.4 21 0 0 0 33.6 32.6V31A26.4 21 0 0 1 88.4 31V64Z', '#cfe3f5'),
      [...Array(7)].map((_, i) => { const [x, y] = [60 + 30.7 * Math.cos((200 + i * 23.3) * Math.PI / 180), 32 + 25 * Math.sin((200 + i * 23.3) * Math.PI / 180)]; return path(circle(x, y, 1.5), [C.heart, '#ffc44d', C.blue][i % 3]); }).join(''),
      standing(girlFigure, 49, 66, 48), standing(boyFigure, 72, 66, 48),
      confetti.map(([x, y, c, a]) => `<rect x="-1.3" y="-.7" width="2.6" height="1.4" rx=".4" fill="${c}" transform="translate(${x} ${y}) rotate(${a})"/>`).join(''));
  },
};

const editorImage = () => {
  const [g, d] = linear([[0, '#cfeaff'], [1, '#eef8ff']], 0, 0, 1, 1);
  const slider = (y, v) => line(`M56 ${y}H82`, C.gray20, 1.5) + line(`M56 ${y}H${56 + 26 * v}`, C.blue, 1.5) + shadowOf(circle(56 + 26 * v, y, 2.2), 0.4, 0.3, 0.3) + path(circle(56 + 26 * v, y, 2.3), '#fff') + `<circle cx="${n(56 + 26 * v)}" cy="${y}" r="2.2" fill="none" stroke="${C.blue}" stroke-width=".6"/>`;
  return frame(90, 60, d, path('M0 0H90V60H0Z', g), path(circle(26, 32, 25), '#fff', 'opacity=".55"'),
    at(26, 31, 0.31, hairBack(girl), path('M-66 120C-62 84 -36 74 0 74C36 74 62 84 66 120H-66Z', '#fff1d0'), path('M-28 76C-20 84 -10 94 0 104C10 94 20 84 28 76L20 73C14 80 6 86 0 90C-6 86 -14 80 -20 73Z', C.blue), neck(girl), face(girl, 'open'), hairFront(girl)),
    chip(51, 7, 36, 46, 4), slider(14.5, 0.7), slider(21.5, 0.4), slider(28.5, 0.56),
    ['#f6a66b', '#41527e', '#7ccfc0', '#a58be0', '#ff8fa6', '#e3c07a', '#5c5c5c', '#8a5a44'].map((c, i) => { const x = 58 + (i % 4) * 7.4, y = 37.6 + Math.floor(i / 4) * 8; return path(circle(x, y, 2.7), c) + (i ? '' : `<circle cx="${x}" cy="${y}" r="3.6" fill="none" stroke="${C.blue}" stroke-width=".6"/>`); }).join(''));
};

const share = (a, b, mark) => { const [g, d] = linear([[0, a], [1, b]]); return d + path(rr(0, 0, 20, 20, 5), g) + mark; };
const drawn = (strokes, ...dots) => line(strokes, '#fff', 1.2) + dots.map(dot => path(circle(...dot), '#fff')).join('');
const placeholder = () => path('M0 0H58V58H0Z', C.gray10) + within('M0 0H58V58H0Z', path(circle(29, 23.5, 9.5), '#e1e4e8'), path('M9 58C9 43 17.5 37 29 37C40.5 37 49 43 49 58Z', '#e1e4e8')) + icon('Stars', 40, 6, 11, '#cfd4da');

export const sprites = [
  ...[['MenuCamera', 'Camera'], ['MenuComment', 'Comment'], ['MenuLogOut', 'LogOut'], ['MenuPose', 'Pose'], ['MenuReload', 'Reload'], ['MenuShare', 'AddPerson'], ['MenuModelChange', 'ImageReplace'], ['MenuUsers', 'Users']].map(([name, i]) => [name, 11, 11, () => onPicture(i, 11, 9.8)]),
  ['StageStickBackground', 40, 40, stick], ['StageStick', 14, 14, knob],
  ['StageJump', 22, 22, () => glass(11, 10.6) + icon('Jump', 4.4, 4, 13.2, '#fff')],
  ['PhotoShutter', 32, 32, shutter],
  ['PhotoFilterOpen', 9, 9, () => onPicture('ChromaticAberration', 9, 8)],
  ['PhotoPreviewClose', 11, 11, () => path(circle(5.5, 5.5, 5.3), '#10182a', 'opacity=".55"') + icon('Close', 2.1, 2.1, 6.8, '#fff')],
  ['EmotionFacial', 11, 11, () => onPicture('Emoji', 11, 9.8)],
  ['ButtonFactory', 30, 7, () => text('View item', 15, 5.55, 5.7, '#0080da', { weight: 1.15, anchor: 'middle' })],
  ['ButtonArrow', 7, 7, () => path(circle(3.5, 3.5, 2.7), C.blue) + line('M3 2.3L4.2 3.5L3 4.7', '#fff', 0.62)],
  ['ButtonReload', 11, 11, () => shadowOf(circle(5.5, 5.4, 4.8), 0.35, 0.25, 0.3) + path(circle(5.5, 5.4, 4.9), '#fff') + icon('Reload', 2.4, 2.25, 6.2, C.gray60)],
  ['Circle', 32, 32, () => `<circle cx="16" cy="16" r="15.6" fill="none" stroke="#fff" stroke-width=".7"/>`],
  ['SliderModalCloserLeft', 8, 24, () => closer(false)], ['SliderModalCloserRight', 8, 24, () => closer(true)],
  ['CharacterTypeFemale', 62, 86, () => at(0, 0, 0.1, girlFigure())], ['CharacterTypeMale', 62, 86, () => at(0, 0, 0.1, boyFigure())],
  ['SpecialGift', 12, 12, gift], ['ModelEditorImage', 90, 60, editorImage],
  ...Object.entries(tutorials).map(([name, draw]) => [name, 120, 68, draw]),
  ['ShareStreaming', 20, 20, () => share('#e28791', '#c96a76', drawn('M7.4 7.4A3.7 3.7 0 0 0 7.4 12.6M12.6 7.4A3.7 3.7 0 0 1 12.6 12.6M5.4 5.4A6.5 6.5 0 0 0 5.4 14.6M14.6 5.4A6.5 6.5 0 0 1 14.6 14.6', [10, 10, 1.4]))],
  ['ShareVideoCalls', 20, 20, () => share('#5fb3a8', '#469a8f', drawn(rr(4, 6.2, 8.6, 7.6, 1.8) + 'M12.6 9L16 7V13L12.6 11'))],
  ['ShareGames', 20, 20, () => share('#b193cf', '#9678b8', drawn(rr(3.2, 6, 13.6, 8, 4) + 'M5.9 10H8.7M7.3 8.6V11.4', [12, 10.9, 0.85], [13.7, 9.1, 0.85]))],
  ['ShareTools', 20, 20, () => share('#e0a867', '#c98d4a', drawn('M10 4L15.2 7V13L10 16L4.8 13V7ZM4.8 7L10 10L15.2 7M10 10V16'))],
  ['ShareKelvoHub', 20, 20, () => share('#1ea5ff', '#0086e6', icon('KelvoHub', 3.4, 3.4, 13.2, '#fff'))],
  ['PresetPlaceholder', 58, 58, placeholder],
];
