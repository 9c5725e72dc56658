// Every picture of Kelvo's interface besides the icon font. Sizes are canvas units; a sprite is [name, width, height, drawing, pixels per unit].
import { icons } from './icons.mjs';
import { outline } from './outline.mjs';
import { circle, n, pt, rr } from './geometry.mjs';
import { at, blurred, line, linear, path, within } from './svg.mjs';
import { boy, boyFigure, face, girl, girlFigure, hairBack, hairFront, neck } from './people.mjs';
import { text } from './lettering.mjs';

/**
 * The proofs take their colours from here too, so a change shows in both.
 */
export const C = { ink: '#1f1f1f', gray60: '#5c5c5c', gray40: '#adadad', gray20: '#ebebeb', gray10: '#f5f5f5', white: '#fff', blue: '#0096fa', pale: '#e9f5fe', red: '#ff2b00', heart: '#ff4060' };
/**
 * Entries of an icon's drawing: a stroke with its width, or a filled shape. outline turns a list
 * of them into the data of one path, which can then be filled in a single colour.
 */
const s = (d, w = 2) => ['s', d, w], f = d => ['f', d];
/**
 * Icons for the sprites alone, drawn in the same box of 24 × 24 as the icon list, because icon
 * scales by size / 24.
 */
const extra = {
  Comment: [s('M6 3.6H18A3 3 0 0 1 21 6.6V14A3 3 0 0 1 18 17H12.6L8 20.8V17H6A3 3 0 0 1 3 14V6.6A3 3 0 0 1 6 3.6Z'), f(circle(8, 10.3, 1.3)), f(circle(12, 10.3, 1.3)), f(circle(16, 10.3, 1.3))],
  LogOut: [s('M13.4 3.4H7A3 3 0 0 0 4 6.4V17.6A3 3 0 0 0 7 20.6H13.4'), s('M10.4 12H20.8M16.4 7.2L21.2 12L16.4 16.8')],
  // One more on the stage: it stands for inviting a friend and for placing a model.
  AddPerson: [s(circle(9, 8, 3.6)), s('M2.4 19.4C2.4 16 5.2 14.4 9 14.4C12.8 14.4 15.6 16 15.6 19.4'), s('M19.2 7V13M16.2 10H22.2')],
  Jump: [s('M6.2 10.6L12 4.8L17.8 10.6M6.2 16.8L12 11L17.8 16.8', 2.4), s('M8.4 20.6H15.6', 2.2)],
};
/**
 * A name in extra wins over the same name in the icon list. A name found in neither throws here,
 * when the sprite is drawn.
 */
export const glyph = name => outline(extra[name] ?? icons.find(i => i[1] === name)[2]);
// An icon of the given size whose box starts at (x, y).
export const icon = (name, x, y, size, color) => path(glyph(name), color, `transform="translate(${n(x)} ${n(y)}) scale(${n(size / 24)})"`);

// White on any picture: a tight shadow gives the edge, a wide one the ground.
const onPicture = (name, box, size) => {
  // o centres the icon in its box: size 9.8 in a box of 11 leaves 0.6 on each side.
  const o = (box - size) / 2, dark = '#0a1830';
  // The halo is the icon itself, thickened by a stroke and moved down a little. The stroke is
  // scaled with the icon: 0.9 at size 9.8 is about 0.37 units, half of it outside the shape.
  const halo = path(glyph(name), dark, `stroke="${dark}" stroke-width="0.9" stroke-linejoin="round" transform="translate(${n(o)} ${n(o + 0.08)}) scale(${n(size / 24)})"`);
  return blurred(0.6, halo).replace('<g filter', '<g opacity=".5" filter') + blurred(0.2, halo).replace('<g filter', '<g opacity=".66" filter') + icon(name, o, o, size, C.white);
};
/**
 * The opacity goes into the first group of blurred's markup, so it depends on that text containing
 * "<g filter".
 */
const shadowOf = (d, sd, dy, a) => blurred(sd, path(d, '#0b2540', `transform="translate(0 ${dy})"`)).replace('<g filter', `<g opacity="${a}" filter`);

// ---- controls ------------------------------------------------------------------------------------
const glass = (c, r) => path(circle(c, c, r), '#10182a', 'opacity=".3"') + `<circle cx="${c}" cy="${c}" r="${n(r - 0.3)}" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width=".6"/>`;
/**
 * One arrowhead, drawn pointing up round the origin, is turned four times and then moved to the
 * centre. Its tip lands at (20, 4.6) for 0 degrees and at (35.4, 20) for 90.
 */
const stick = () => glass(20, 19.4) + [0, 90, 180, 270].map(a => line('M-1.8 -13.6L0 -15.4L1.8 -13.6', '#fff', 0.9, `transform="translate(20 20) rotate(${a})" opacity=".9"`)).join('');
/**
 * The ring covers the radii 13.65 to 15.15 and the white disc ends at 11.9, so the dark plate
 * shows through as a gap of 1.75 between them.
 */
const shutter = () => shadowOf(circle(16, 16, 14.6), 0.6, 0.3, 0.35) + path(circle(16, 16, 14.8), '#10182a', 'opacity=".25"') + `<circle cx="16" cy="16" r="14.4" fill="none" stroke="#fff" stroke-width="1.5"/>` + path(circle(16, 16, 11.9), '#fff');
/**
 * The two sides mirror each other, x becoming 8 − x: the arrow's 3.3 and 5.7 turn into 4.7 and
 * 2.3. The right one has its round corners on the left and points to the right.
 */
const closer = right => {
  const d = right ? 'M8 0H5A5 5 0 0 0 0 5V19A5 5 0 0 0 5 24H8Z' : 'M0 0H3A5 5 0 0 1 8 5V19A5 5 0 0 1 3 24H0Z';
  return path(d, '#fff') + line(right ? 'M3.3 9.6L5.7 12L3.3 14.4' : 'M4.7 9.6L2.3 12L4.7 14.4', C.gray60, 1);
};
const gift = () => {
  // Twelve small circles, one every 30 degrees, give the badge its scalloped edge. They reach 4.5
  // + 1.35 = 5.85 from the centre and so stay inside the 12 unit box.
  return [...Array(12)].map((_, i) => path(circle(...pt(6, 6, 4.5, i * 30), 1.35), C.heart)).join('') + path(circle(6, 6, 4.8), C.heart) + `<circle cx="6" cy="6" r="4.4" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width=".3"/>`
    + path('M6 5.5C4.9 3.7 2.9 3.4 2.7 4.4C2.5 5.3 2.6 6.4 3 6.9C3.6 7.3 5 6.8 6 5.5C7 6.8 8.4 7.3 9 6.9C9.4 6.4 9.5 5.3 9.3 4.4C9.1 3.4 7.1 3.7 6 5.5Z', '#fff')
    + path('M5.4 6.2L4 9.2L5.3 8.8L6 9.7L6.7 8.8L8 9.2L6.6 6.2Z', '#ffd5dd') + path(circle(6, 5.6, 0.95), '#fff') + path(circle(6, 5.6, 0.5), C.heart);
};

// ---- people --------------------------------------------------------------------------------------
const people = {
  girl, boy,
  mint: { ...girl, hair: '#7ccfc0', hairShade: '#4ba698', hairDeep: '#3a8a80', hairLight: '#b4eadf', iris: '#a2406f', irisLight: '#ff9fc3', brow: '#3c8377' },
};
// Head and shoulders in a frame of w × h.
export const portrait = (who, w, h, ground, k = w / 150, mood) => {
  // k defaults to a share of the width, so a frame of 58 gets about 0.39. The shoulders run beyond
  // the frame, and nothing here cuts them off: a caller that needs a clean edge clips the result
  // itself, as the editor's tiles do.
  const p = people[who], top = p.long ? '#fff1d0' : C.blue, cloth = 'M-62 112C-60 82 -34 72 0 72C34 72 60 82 62 112V160H-62Z';
  // The order is from back to front: the hair behind the head, clothes, neck, face, and the hair
  // that falls over the face. The origin of the head lies at 47 % of the height.
  return path(`M0 0H${w}V${h}H0Z`, ground) + at(w / 2, h * 0.47, k, hairBack(p), path(cloth, top), neck(p), face(p, mood), hairFront(p));
};

// ---- the editor ----------------------------------------------------------------------------------
const chip = (x, y, w, h, r, fill = '#fff', a = 1) => shadowOf(rr(x, y, w, h, r), 0.8, 0.5, 0.2) + path(rr(x, y, w, h, r), fill, a < 1 ? `opacity="${a}"` : '');
/**
 * Clips to the sprite's own area, for drawings that reach beyond it.
 */
const frame = (w, h, ...c) => within(`M0 0H${w}V${h}H0Z`, ...c);

const editorImage = () => {
  const [g, d] = linear([[0, '#cfeaff'], [1, '#eef8ff']], 0, 0, 1, 1);
  // v runs from 0 to 1 along a track of 26 units: 0.7 puts the knob at 56 + 18.2 = 74.2. The blue
  // line ends at the same x, under the knob.
  const slider = (y, v) => line(`M56 ${y}H82`, C.gray20, 1.5) + line(`M56 ${y}H${56 + 26 * v}`, C.blue, 1.5) + shadowOf(circle(56 + 26 * v, y, 2.2), 0.4, 0.3, 0.3) + path(circle(56 + 26 * v, y, 2.3), '#fff') + `<circle cx="${n(56 + 26 * v)}" cy="${y}" r="2.2" fill="none" stroke="${C.blue}" stroke-width=".6"/>`;
  // The figure comes before the chip so that the panel covers its shoulder. The swatches stand
  // four to a row, number 5 at (65.4, 45.6), and the first one gets the ring of the chosen colour.
  return frame(90, 60, d, path('M0 0H90V60H0Z', g), path(circle(26, 32, 25), '#fff', 'opacity=".55"'),
    at(26, 31, 0.31, hairBack(girl), path('M-66 120C-62 84 -36 74 0 74C36 74 62 84 66 120H-66Z', '#fff1d0'), path('M-28 76C-20 84 -10 94 0 104C10 94 20 84 28 76L20 73C14 80 6 86 0 90C-6 86 -14 80 -20 73Z', C.blue), neck(girl), face(girl, 'open'), hairFront(girl)),
    chip(51, 7, 36, 46, 4), slider(14.5, 0.7), slider(21.5, 0.4), slider(28.5, 0.56),
    ['#f6a66b', '#41527e', '#7ccfc0', '#a58be0', '#ff8fa6', '#e3c07a', '#5c5c5c', '#8a5a44'].map((c, i) => { const x = 58 + (i % 4) * 7.4, y = 37.6 + Math.floor(i / 4) * 8; return path(circle(x, y, 2.7), c) + (i ? '' : `<circle cx="${x}" cy="${y}" r="3.6" fill="none" stroke="${C.blue}" stroke-width=".6"/>`); }).join(''));
};

/**
 * The gradient's definition has to be part of the sprite, since each sprite becomes an SVG of its
 * own and the fill refers to it.
 */
const share = (a, b, mark) => { const [g, d] = linear([[0, a], [1, b]]); return d + path(rr(0, 0, 20, 20, 5), g) + mark; };
/**
 * The strokes are one path in one width; each dot is a list of x, y and radius.
 */
const drawn = (strokes, ...dots) => line(strokes, '#fff', 1.2) + dots.map(dot => path(circle(...dot), '#fff')).join('');
const placeholder = () => path('M0 0H58V58H0Z', C.gray10) + within('M0 0H58V58H0Z', path(circle(29, 23.5, 9.5), '#e1e4e8'), path('M9 58C9 43 17.5 37 29 37C40.5 37 49 43 49 58Z', '#e1e4e8')) + icon('Stars', 40, 6, 11, '#cfd4da');

/**
 * The name is both the file name that draw-sprites.mjs writes and the key by which the proofs find
 * a size, so renaming an entry leaves the old files behind. Drawings are functions because ids are
 * reset before each one is drawn. At 8 pixels a unit, an 11 unit menu sprite becomes 88 pixels
 * wide. The two figures are scaled by 0.1, so their 62 × 86 units correspond to 620 × 860 in the
 * figures' own coordinates.
 */
export const sprites = [
  ...[['MenuCamera', 'Camera'], ['MenuComment', 'Comment'], ['MenuLogOut', 'LogOut'], ['MenuPose', 'Pose'], ['MenuReload', 'Reload'], ['MenuShare', 'AddPerson'], ['MenuModelChange', 'ImageReplace'], ['MenuUsers', 'Users']].map(([name, i]) => [name, 11, 11, () => onPicture(i, 11, 9.8)]),
  ['StageStickBackground', 40, 40, stick],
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
  ['ShareStreaming', 20, 20, () => share('#e28791', '#c96a76', drawn('M7.4 7.4A3.7 3.7 0 0 0 7.4 12.6M12.6 7.4A3.7 3.7 0 0 1 12.6 12.6M5.4 5.4A6.5 6.5 0 0 0 5.4 14.6M14.6 5.4A6.5 6.5 0 0 1 14.6 14.6', [10, 10, 1.4]))],
  ['ShareVideoCalls', 20, 20, () => share('#5fb3a8', '#469a8f', drawn(rr(4, 6.2, 8.6, 7.6, 1.8) + 'M12.6 9L16 7V13L12.6 11'))],
  ['ShareGames', 20, 20, () => share('#b193cf', '#9678b8', drawn(rr(3.2, 6, 13.6, 8, 4) + 'M5.9 10H8.7M7.3 8.6V11.4', [12, 10.9, 0.85], [13.7, 9.1, 0.85]))],
  ['ShareTools', 20, 20, () => share('#e0a867', '#c98d4a', drawn('M10 4L15.2 7V13L10 16L4.8 13V7ZM4.8 7L10 10L15.2 7M10 10V16'))],
  ['ShareKelvoHub', 20, 20, () => share('#1ea5ff', '#0086e6', icon('KelvoHub', 3.4, 3.4, 13.2, '#fff'))],
  ['PresetPlaceholder', 58, 58, placeholder],
];
