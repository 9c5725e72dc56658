// Composes three mock pages from the icons and sprites: 190 × 337.8 canvas units, shown at 540 × 960 pixels.
import fs from 'node:fs';
import { Resvg } from '@resvg/resvg-js';
import { C, icon, portrait, sprites } from './sprites.mjs';
import { icons } from './icons.mjs';
import { circle, n, rr } from './geometry.mjs';
import { at, group, line, linear, path, within, blurred, resetIds } from './svg.mjs';
import { measure, text } from './lettering.mjs';

/**
 * H is W · 16 / 9, so a page rendered 540 pixels wide comes out 960 high.
 */
const W = 190, H = 337.78, root = new URL('../', import.meta.url);
const png = f => 'data:image/png;base64,' + fs.readFileSync(new URL(f, root)).toString('base64');
/**
 * Takes the size from the sprite list but the picture from the PNG on disk, so draw-sprites.mjs
 * has to run first after a sprite changes. k scales both sides: SpecialGift at 1.25 is 15 units
 * wide instead of 12.
 */
const sprite = (name, x, y, k = 1, extra = '') => { const s = sprites.find(i => i[0] === name); return `<image href="${png(`../../../app/Resources/Sprites/${name}.png`)}" x="${n(x)}" y="${n(y)}" width="${n(s[1] * k)}" height="${n(s[2] * k)}" ${extra}/>`; };
/**
 * Flipping alone would throw the icon to the other side of x = 0. The shift brings it back into
 * its own box: at x 139 and size 11, the left edge 139 lands on 289 − 139 = 150, the right edge.
 */
const mirrored = (name, x, y, size, color) => group(`translate(${2 * x + size} 0) scale(-1 1)`, icon(name, x, y, size, color));
/**
 * The opacity is worked into the first group that blurred writes. If that markup no longer
 * contains "<g filter", the replacement does nothing and the shadow gets its full strength.
 */
const soft = (d, a = 0.1, sd = 3, dy = 1.5) => blurred(sd, path(d, '#0b2540', `transform="translate(0 ${dy})"`)).replace('<g filter', `<g opacity="${a}" filter`);
const card = (x, y, w, h, r, fill = '#fff') => soft(rr(x, y, w, h, r)) + path(rr(x, y, w, h, r), fill);
const label = (t, x, y, size, color, o = {}) => text(t, x, y, size, color, { anchor: 'middle', weight: 0.95, ...o });
const pill = (x, y, w, h, fill, t, color, ic) => {
  // Centres icon and text as one block, with 15 units for the icon and its gap. In a pill at x 8
  // and 103 wide, a text 12 wide gives x0 = 46, the icon at 45.5 and the text at 61. Size and
  // weight must equal those of the text call below, or the block sits off centre.
  const tw = measure(t, 7, 1.15), x0 = x + (w - tw - (ic ? 15 : 0)) / 2;
  return path(rr(x, y, w, h, h / 2), fill) + (ic ? icon(ic, x0 - 0.5, y + h / 2 - 5.5, 11, color) : '') + text(t, x0 + (ic ? 15 : 0), y + h / 2 + 2.5, 7, color, { weight: 1.15 });
};
const page = (name, ...c) => {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${W}" height="${H}" viewBox="0 0 ${W} ${H}"><path d="M0 0H${W}V${H}H0Z" fill="#fff"/>${c.join('')}</svg>`;
  fs.writeFileSync(new URL(`proof-${name}.png`, root), new Resvg(svg, { fitTo: { mode: 'width', value: 540 } }).render().asPng());
};

// ---- home ----------------------------------------------------------------------------------------
resetIds();
{
  // linear returns the paint and the definition behind it. Both have to reach the page, as the
  // fill only refers to the definition.
  const [g, d] = linear([[0, '#d3edff'], [0.75, '#f2faff'], [1, '#ffffff']]);
  // Icon, label and whether it is the current tab, which is drawn in blue.
  const nav = [['Body', 'Character', 1], ['AR', 'AR', 0], ['Camera', 'Photo', 0], ['KelvoHub', 'Hub', 0]];
  // Later parts cover earlier ones, so the ground shadow comes before the figure. The figure is 62
  // units wide, so subtracting 31 times its scale centres it on x = 95; the 1 added is a small
  // nudge to the right.
  page('home', d, path(`M0 0H${W}V250H0Z`, g), path(circle(95, 122, 74), '#fff', 'opacity=".5"'), path(circle(95, 122, 54), '#fff', 'opacity=".55"'),
    icon('MobileLogo', 8, 13, 46, C.blue), icon('Announcement', 149, 12, 11, C.gray60), icon('Options', 170, 12, 11, C.gray60), path(circle(159.4, 13, 2), C.heart),
    path(circle(95, 218, 34, 5), '#0b4a78', 'opacity=".12"'), sprite('CharacterTypeFemale', 95 - 31 * 2.15 + 1, 37, 2.15),
    soft(rr(64, 231, 62, 14, 7), 0.16, 2, 1), path(rr(64, 231, 62, 14.47, 7.23), '#fff'), label('Change', 90, 240.4, 6.5, C.ink), sprite('ButtonArrow', 110.5, 232.5, 11 / 7),
    sprite('SpecialGift', 166, 46, 1.25),
    pill(8, 255, 103, 24, C.blue, 'Edit', '#fff', 'Pencil'), pill(115, 255, 67, 24, C.pale, 'Pose', C.blue, 'Pose'),
    line(`M0 291H${W}`, C.gray20, 0.5), nav.map(([i, t, on], k) => { const x = 28 + k * 44.7; return icon(i, x - 5.5, 299.5, 11, on ? C.blue : C.gray60) + label(t, x, 319, 5.5, on ? C.blue : C.gray60); }).join(''));
}

// ---- editor --------------------------------------------------------------------------------------
resetIds();
{
  // on is the index of the chosen tab, here Hair.
  const tabs = [['FaceEdit', 'Face'], ['HairEdit', 'Hair'], ['BodyEdit', 'Body'], ['Fashion', 'Fashion'], ['Stars', 'Extras']], on = 1;
  // Without a person the tile is the grey one that clears the choice. The portrait is drawn from
  // the origin and moved into place, while its clip is in page coordinates and therefore goes
  // round the moved group.
  const tile = (x, who, ground, chosen) => {
    const box = rr(x, 240, 58, 58, 4);
    return (who ? within(box, group(`translate(${x} 240)`, portrait(who, 58, 58, ground, 0.37))) : path(box, C.gray10) + icon('Clear', x + 20, 260, 18, C.gray40))
      + (chosen ? path(rr(x, 240, 58, 58, 4), 'none', `stroke="${C.blue}" stroke-width="1.6"`) + path(circle(x + 51, 247, 4.6), C.blue) + icon('Check', x + 47.7, 243.7, 6.6, '#fff') : '');
  };
  // The upper edge of the white sheet. The picture's clip, the sheet, its tabs and the line below
  // them follow it; the chips, tiles and button have fixed heights and must be moved by hand.
  const top = 168;
  // The picture is clipped 6 units below the sheet's upper edge, so that it still shows behind the
  // rounded corners. The sheet is drawn after it and covers the rest.
  page('editor', within(`M0 0H${W}V${top + 6}H0Z`, group('translate(0 0)', path(`M0 0H${W}V180H0Z`, '#dff1fe'), path(circle(95, 104, 70), '#fff', 'opacity=".45"'), group('translate(0 15)', portrait('girl', W, 176, 'none', 0.78, 'smile')))),
    card(8, 9, 21, 21, 10.5), icon('Close', 13, 14, 11, C.gray60), 
    card(130, 9, 52, 21, 10.5), mirrored('Reload', 139, 14, 11, C.ink), icon('Reload', 162, 14, 11, C.gray40), line('M156 15V24', C.gray20, 0.5),
    soft(`M0 ${top + 8}A8 8 0 0 1 8 ${top}H182A8 8 0 0 1 190 ${top + 8}V${H}H0Z`, 0.14, 3, -1), path(`M0 ${top + 8}A8 8 0 0 1 8 ${top}H182A8 8 0 0 1 190 ${top + 8}V${H}H0Z`, '#fff'),
    tabs.map(([i, t], k) => { const x = 23 + k * 36; return (k === on ? path(rr(x - 15, top + 5, 30, 25, 6), C.pale) : '') + icon(i, x - 5.5, top + 8, 11, k === on ? C.blue : C.gray60) + label(t, x, top + 26, 5.2, k === on ? C.blue : C.gray60); }).join(''),
    line(`M0 ${top + 34}H${W}`, C.gray20, 0.5),
    ['Presets', 'Bangs', 'Back', 'Colour'].map((t, k) => (k ? '' : path(rr(8, 208, 36, 13, 6.5), C.ink)) + label(t, 26 + k * 42, 216.8, 6, k ? C.gray60 : '#fff')).join(''),
    text('Hairstyle', 8, 234, 6.5, C.ink, { weight: 1.1 }), text('12 of 30', 182, 234, 5.5, C.gray40, { anchor: 'end' }),
    tile(8, null), tile(70, 'girl', '#fdeedd', true), tile(132, 'mint', '#e3f6f0'), 
    pill(8, 306, 174, 24, C.blue, 'Done', '#fff', 'Check'));
}

// ---- stage ---------------------------------------------------------------------------------------
resetIds();
{
  const menu = ['MenuCamera', 'MenuPose', 'MenuModelChange', 'MenuComment', 'MenuUsers', 'MenuShare'];
  // Drawn twice, as shadow and as white shape. It spans x 36 to 126, which is why its label is
  // centred on 81.
  const bubble = 'M42 88H120A6 6 0 0 1 126 94V102A6 6 0 0 1 120 108H92L86 114V108H42A6 6 0 0 1 36 102V94A6 6 0 0 1 42 88Z';
  // The picture is stretched to the page whatever its proportions. The stick's ground has its
  // centre at (30, 303) and the knob is at (34, 298), so the stick looks pushed up and to the
  // right.
  page('stage', `<image href="${png('tools/stage-picture.png')}" width="${W}" height="${H}" preserveAspectRatio="none"/>`,
    path(circle(84, 268, 20, 4), '#3c3a66', 'opacity=".34"'), sprite('CharacterTypeFemale', 84 - 31 * 1.62 + 0.8, 131, 1.62),
    soft(bubble, 0.2, 1.6, 0.8), path(bubble, '#fff'), label('What a lovely day!', 81, 100.4, 6.5, C.ink),
    sprite('MenuLogOut', 8, 10), sprite('EmotionFacial', 171, 232), menu.map((m, i) => sprite(m, 171, 10 + i * 19)).join(''),
    sprite('StageStickBackground', 10, 283), path(circle(34, 298, 7), '#fff'), icon('Move', 30, 294, 8, C.gray40), sprite('StageJump', 158, 294));
}

// ---- overview of the icons -----------------------------------------------------------------------
{
  // Nine columns of 40 and a margin of 6 on both sides make 372 units, so the width of 1488 pixels
  // gives 4 pixels a unit. Rows are added as the icon list grows.
  const cols = 9, cw = 40, ch = 34, w = cols * cw + 12, h = Math.ceil(icons.length / cols) * ch + 12;
  // Cells fill row by row: icon 10 is in the second column of the second row, at (46, 40). A name
  // wider than 36 units is set smaller to stay in its cell: 48 units at size 4.4 gives size 3.3.
  const cells = icons.map(([code, name], i) => { const x = 6 + (i % cols) * cw, y = 6 + Math.floor(i / cols) * ch; return icon(name, x + 12, y + 3, 16, C.ink) + label(name, x + cw / 2, y + 25, Math.min(4.4, 4.4 * 36 / measure(name, 4.4, 0.95)), C.gray60) + label(code.toString(16).toUpperCase(), x + cw / 2, y + 30.5, 3.6, C.gray40); });
  fs.writeFileSync(new URL('icons.png', root), new Resvg(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${w} ${h}"><path d="M0 0H${w}V${h}H0Z" fill="#fff"/>${cells.join('')}</svg>`, { fitTo: { mode: 'width', value: 1488 } }).render().asPng());
}
console.log('3 proofs and the overview of the icons');
