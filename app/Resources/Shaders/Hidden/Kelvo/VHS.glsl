// A tape keeps brightness and two colour differences apart, the colours much less sharply, and its lines never quite agree.
#include "Include/Effect.inc"
#texture _TextureNoise 0.5 0.5 0.5 1
#texture _TargetDecode
#float _Aspect 1
#float _StaticNoise
#float _Brightness
#float _Saturation
#float _Chroma
#float _TapeArtifacts
// Two random numbers, and in w a phase that moves on by a third in each frame.
#vector _RandomVector
#pass ENCODE
#pass DECODE
#pass SHOW

// The share of the picture that the photo takes.
vec2 tapeShare()
{
    float aspect = _Picture.x / _Picture.y;
    return _Aspect > 0.0 ? min(vec2(_Aspect / aspect, aspect / _Aspect), 1.0) : vec2(1.0);
}

vec3 tapeNoise(vec2 place)
{
    return texture(_TextureNoise, fract(place + _RandomVector.xy)).rgb - 0.5;
}

#if defined(ENCODE)
void main()
{
    vec2 share = tapeShare();
    vec2 inPhoto = (uv - 0.5) / share + 0.5;

    // Lines jitter, and tear at the bottom, where the heads take turns.
    vec3 ofLine = tapeNoise(vec2(0.0, inPhoto.y * 0.9));
    float tear = 1.0 - smoothstep(0.0, 0.035, inPhoto.y);
    float slip = _TapeArtifacts * (0.003 * ofLine.r + tear * (0.05 + 0.04 * ofLine.g));
    vec3 color = texture(_MainTex, uv - vec2(slip * share.x, 0.0)).rgb;

    vec3 snow = tapeNoise(inPhoto * vec2(1.1, 1.875));
    float dropout = step(0.5 - 0.04 * _TapeArtifacts, ofLine.b) * smoothstep(0.1, 0.4, tapeNoise(inPhoto * vec2(0.05, 0.9)).g);
    float brightness = dot(color, vec3(0.299, 0.587, 0.114));
    vec2 differences = (color.br - brightness) * 0.5 + 0.12 * _StaticNoise * snow.gb;
    fragColor = vec4(brightness + 0.3 * _StaticNoise * snow.r + dropout * _TapeArtifacts, differences + 0.5, 1.0);
}
#elif defined(DECODE)
void main()
{
    vec2 texel = vec2(tapeShare().x / 640.0, 0.0);
    vec2 differences = vec2(0.0);
    for (int tap = -2; tap <= 2; tap++)
        differences += (texture(_MainTex, uv + texel * (2.0 * float(tap) - 8.0 * _Chroma)).gb - 0.5) * 0.4;

    // Sharpening leaves an echo beside edges, and some colour crawls into the brightness.
    float brightness = 1.25 * texture(_MainTex, uv).r - 0.25 * texture(_MainTex, uv - 4.0 * texel).r;
    brightness += 0.05 * length(differences) * sin(6.2832 * (_RandomVector.w + (gl_FragCoord.x + gl_FragCoord.y) / 3.0));
    brightness = (brightness + _Brightness) * (1.0 - 0.05 * mod(floor(gl_FragCoord.y / 2.0), 2.0));
    differences *= 1.0 + _Saturation;
    fragColor = vec4(brightness + vec3(differences.y, dot(differences, vec2(-0.194, -0.509)), differences.x), 1.0);
}
#else
#include "Include/Step.inc"

vec3 shade(vec3 color)
{
    return texture(_TargetDecode, uv).rgb;
}
#endif
