// Flat tones, and ink on the dark side of edges and round things that stand before others.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#include "Include/Depth.inc"
#float _GammaIn 2.2
#float _GammaOut 0.1
#float _Levels 5
#float _LineAlpha 0.5
#pass TONES_AND_LINES
#pass LINES

vec3 shade(vec3 color)
{
    float reach = max(round(2.5 * pixelScale()), 1.0);
    vec3 around = colorBeside(vec2(reach, 0.0)) + colorBeside(vec2(-reach, 0.0))
        + colorBeside(vec2(0.0, reach)) + colorBeside(vec2(0.0, -reach));
    float darker = luma(0.25 * around - colorBeside(vec2(0.0)));
#ifdef TONES_AND_LINES
    // Faint differences are evened out, or the blocks and the noise of a camera's picture would decide where a tone ends.
    float brightness = clamp(luma(color), 1e-3, 1.0);
    float even = clamp(brightness + darker * (1.0 - smoothstep(0.01, 0.03, abs(darker))), 1e-3, 1.0);
    float tone = pow(even, _GammaIn) * _Levels;
    tone = (floor(tone) + smoothstep(0.3, 0.7, fract(tone))) / _Levels;
    color = min(color * min(pow(max(tone, 0.25 / _Levels), _GammaOut) / brightness, 1.5), 1.0);
#endif

    // Where depth says that something ends, a faint edge is enough for a line.
    float here = distanceAt(uv);
    float gap = abs(distanceAt(uv + vec2(reach, 0.0) / _Picture.xy) - here) / here;
    float line = smoothstep(0.012, 0.06, darker * (gap > 0.1 ? 3.0 : 1.0));
    return mix(color, color * 0.25 + vec3(0.05, 0.02, 0.08), line * _LineAlpha);
}
