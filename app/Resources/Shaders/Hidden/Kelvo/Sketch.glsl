// Coloured pencils on paper: thin outlines by an unsteady hand, and hatching that crosses where it is dark.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#include "Include/Depth.inc"
#texture _TextureNoise 0.5 0.5 0.5 1
#vector _RandomVector

vec3 pencilNoise(vec2 texels)
{
    return texture(_TextureNoise, fract(texels / 256.0 + _RandomVector.xy)).rgb;
}

// Noise that is drawn out along a direction makes strokes, and the more of them the darker it is.
float hatching(vec2 point, vec2 along, float darkness)
{
    float stroke = pencilNoise(vec2(dot(point, along) / 36.0, dot(point, vec2(-along.y, along.x)) / 1.6)).r;
    return smoothstep(0.0, 0.45, darkness - stroke);
}

vec3 shade(vec3 color)
{
    float scale = max(pixelScale(), 0.8);
    vec2 point = fromCenter() / scale;
    vec2 tremor = (pencilNoise(point / 28.0).gb - 0.5) * 2.0 * scale;
    vec2 place = uv + tremor / _Picture.xy;
    vec2 reach = vec2(scale, -scale) / _Picture.xy;

    // A line lies on the dark side of an edge and is as strong as that is dark, so that an eye keeps its white and its iris.
    vec3 lightest = max(
        max(texture(_MainTex, place + reach).rgb, texture(_MainTex, place - reach).rgb),
        max(texture(_MainTex, place + abs(reach)).rgb, texture(_MainTex, place - abs(reach)).rgb));
    vec3 darker = lightest - texture(_MainTex, place).rgb;
    float edge = luma(darker) + 0.35 * max(darker.r, max(darker.g, darker.b));
    float outline = max(smoothstep(0.03, 0.45, edge), 0.6 * silhouette(uv, scale));

    float darkness = 1.0 - sqrt(clamp(luma(color), 0.0, 1.0));
    float shading = 0.6 * hatching(point, vec2(0.7071), 1.55 * darkness)
        + 0.4 * hatching(point, vec2(0.866, -0.5), 1.8 * darkness - 0.7);
    float tooth = 0.75 + 0.25 * pencilNoise(point).b;
    vec3 paper = vec3(0.98, 0.965, 0.93) * mix(vec3(1.0), min(color, 1.0), 0.62);
    vec3 drawn = mix(paper, 0.75 * color, shading * tooth);
    return mix(drawn, vec3(0.17, 0.16, 0.2), 0.85 * outline * tooth);
}
