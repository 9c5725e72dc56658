// Cyan, magenta, yellow and black dots, each on a screen at its own angle.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#float _ToneSize 6

vec3 shade(vec3 color)
{
    float pitch = max(_ToneSize * pixelScale(), 3.0);
    vec2 point = fromCenter() / pitch;
    vec3 wanted = 1.0 - clamp(color, 0.0, 1.0);
    float black = smoothstep(0.3, 1.0, min(wanted.r, min(wanted.g, wanted.b)));
    vec4 amounts = vec4(clamp((wanted - black) / max(1.0 - black, 1e-3), 0.0, 1.0), black);

    const vec4 angles = radians(vec4(15.0, 75.0, 0.0, 45.0));
    vec4 x = fract(point.x * cos(angles) + point.y * sin(angles)) - 0.5;
    vec4 y = fract(point.y * cos(angles) - point.x * sin(angles)) - 0.5;

    // A dot's area is its amount of ink, until it meets its neighbours and has to grow faster.
    vec4 radii = sqrt(amounts / 3.1416) + 0.2 * smoothstep(0.75, 1.0, amounts);
    vec4 inked = clamp((radii - sqrt(x * x + y * y)) * pitch + 0.5, 0.0, 1.0) * min(radii * pitch, 1.0);
    return vec3(0.99, 0.975, 0.94) * (1.0 - 0.9 * inked.rgb) * (1.0 - 0.88 * inked.a);
}
