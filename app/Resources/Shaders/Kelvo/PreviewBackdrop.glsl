// Behind the character on Home and in the editor: a morning sky, and a halo of two faint discs.
// Where the body stands it stays blue enough for white clothes to show against it.

#vector _Halo 0 0 0 0   // centre and radius, in pixels

const vec3 zenith = vec3(190.0, 221.0, 252.0) / 255.0;
const vec3 haze   = vec3(214.0, 224.0, 251.0) / 255.0;
const vec3 ground = vec3(247.0, 241.0, 249.0) / 255.0;

float disc(float distance, float radius)
{
    return clamp(radius - distance, 0.0, 1.0);
}

// Even noise in -0.5 to 0.5, which hides the steps between neighbouring colours.
float grain(vec2 p)
{
    return fract(52.9829189 * fract(dot(p, vec2(0.06711056, 0.00583715)))) - 0.5;
}

void main()
{
    vec3 c = mix(mix(ground, haze, smoothstep(0.0, 0.5, uv.y)), zenith, smoothstep(0.4, 1.05, uv.y));

    float away = length(gl_FragCoord.xy - _Halo.xy);
    c = mix(c, vec3(1.0), 0.16 * (disc(away, _Halo.z) + disc(away, 0.74 * _Halo.z)));

    fragColor = vec4(c + grain(gl_FragCoord.xy) / 255.0, 1.0);
}
