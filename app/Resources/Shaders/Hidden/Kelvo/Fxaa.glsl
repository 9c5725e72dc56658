// Finds the direction of an edge from four corners, and blurs along it only.
#include "Include/Effect.inc"
#include "Include/Step.inc"

vec3 shade(vec3 color)
{
    vec2 pixel = 1.0 / _Picture.xy;
    vec4 corners = vec4(
        luma(texture(_MainTex, uv + vec2(-0.5, -0.5) * pixel).rgb), luma(texture(_MainTex, uv + vec2(0.5, -0.5) * pixel).rgb),
        luma(texture(_MainTex, uv + vec2(-0.5, 0.5) * pixel).rgb), luma(texture(_MainTex, uv + vec2(0.5, 0.5) * pixel).rgb));
    float darkest = min(luma(color), min(min(corners.x, corners.y), min(corners.z, corners.w)));
    float brightest = max(luma(color), max(max(corners.x, corners.y), max(corners.z, corners.w)));

    vec2 along = vec2(dot(corners, vec4(-1, -1, 1, 1)), dot(corners, vec4(1, -1, 1, -1)));
    along = clamp(along / (min(abs(along.x), abs(along.y)) + 0.03), -6.0, 6.0) * pixel;
    vec3 close = 0.5 * (texture(_MainTex, uv - along / 6.0).rgb + texture(_MainTex, uv + along / 6.0).rgb);
    vec3 wide = 0.5 * close + 0.25 * (texture(_MainTex, uv - along / 2.0).rgb + texture(_MainTex, uv + along / 2.0).rgb);

    // The wide blur has run into something else if it leaves the range of the corners.
    vec3 smoothed = luma(wide) < darkest || luma(wide) > brightest ? close : wide;
    return brightest - darkest < max(0.04, 0.1 * brightest) ? color : smoothed;
}
