// One bit a pixel, dithered by a noise image or else in order.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#include "Include/Cells.inc"
#texture _TextureNoise
#float _PixelRatio 1

vec3 shade(vec3 color)
{
    float side = cellSide(1.0 / max(_PixelRatio, 0.01));
    vec2 cell = cellOfThisPixel(side);
#ifdef HAS_TextureNoise
    float threshold = texelFetch(_TextureNoise, ivec2(cell) % textureSize(_TextureNoise, 0), 0).r;
#else
    float threshold = orderedDither(cell);
#endif
    return vec3(cellTone(cell, side) > mix(0.01, 0.99, threshold));
}
