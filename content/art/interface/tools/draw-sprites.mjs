// Writes every sprite as an SVG (one unit is one canvas unit) and as a PNG (8 pixels a unit).
import fs from 'node:fs';
import { Resvg } from '@resvg/resvg-js';
import { resetIds } from './svg.mjs';
import { sprites } from './sprites.mjs';
const svgs = new URL('../sprites/', import.meta.url), pngs = new URL('../../../../app/Resources/Sprites/', import.meta.url);
for (const [name, w, h, draw] of sprites) {
  resetIds();
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="0 0 ${w} ${h}">${draw()}</svg>\n`;
  fs.writeFileSync(new URL(name + '.svg', svgs), svg);
  fs.writeFileSync(new URL(name + '.png', pngs), new Resvg(svg, { fitTo: { mode: 'zoom', value: 8 } }).render().asPng());
}
console.log(sprites.length, 'sprites');
