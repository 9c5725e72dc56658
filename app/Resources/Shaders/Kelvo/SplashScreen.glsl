// Backdrop of the splash and welcome pages: an evening sky whose colours drift slowly.
// It stays so dark that white (14 : 1 or more) and the blue (0, 150, 250) (4.5 : 1 or more) can be read on every part of it.

// Whoever raises _Seconds makes it drift.
#float _Seconds 20

const vec3 night  = vec3( 20.0,  30.0,  88.0) / 255.0;
const vec3 indigo = vec3( 32.0,  28.0, 116.0) / 255.0;
const vec3 violet = vec3( 62.0,  14.0, 106.0) / 255.0;
const vec3 sea    = vec3(  0.0,  40.0,  98.0) / 255.0;
const vec3 rose   = vec3( 82.0,   8.0,  76.0) / 255.0;

// A round, soft light around c.
float glow(vec2 p, vec2 c, float r)
{
    vec2 d = (p - c) / r;
    return exp(-dot(d, d));
}

// Even noise in -0.5 to 0.5, which hides the steps between neighbouring colours.
float grain(vec2 p)
{
    return fract(52.9829189 * fract(dot(p, vec2(0.06711056, 0.00583715)))) - 0.5;
}

void main()
{
    float t = _Seconds * 0.06;
    vec2 resolution = 1.0 / abs(vec2(dFdx(uv.x), dFdy(uv.y)));
    vec2 aspect = resolution / min(resolution.x, resolution.y);
    vec2 p = uv * aspect;
    p += 0.06 * vec2(sin(p.y * 2.3 + t * 1.7), cos(p.x * 2.0 - t * 1.3));

    vec3 c = mix(indigo, night, smoothstep(0.0, 1.0, uv.y));
    c = mix(c, sea,    0.95 * glow(p, aspect * vec2(0.15 + 0.12 * sin(t * 1.1), 0.22 + 0.07 * cos(t * 0.9)), 0.62));
    c = mix(c, violet, 0.95 * glow(p, aspect * vec2(0.88 + 0.10 * cos(t * 0.8), 0.64 + 0.09 * sin(t * 1.2)), 0.60));
    c = mix(c, rose,   0.70 * glow(p, aspect * vec2(0.72 + 0.16 * sin(t * 0.7 + 2.0), 0.08 + 0.05 * cos(t)), 0.42));
    c = mix(c, indigo, 0.80 * glow(p, aspect * vec2(0.25 + 0.14 * cos(t * 0.6 + 1.0), 0.86 + 0.06 * sin(t * 1.4)), 0.50));

    fragColor = vec4(c + grain(gl_FragCoord.xy) / 255.0, 1.0);
}
