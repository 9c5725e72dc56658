// A circle of confusion runs from -1, the largest blur before the focus, to 1, the largest behind it.
#include "Include/Effect.inc"
#include "Include/Depth.inc"
#include "Include/Grain.inc"
#texture _FocusTex
#texture _CoCTex
#texture _DepthOfFieldTex
// The tapped point, the focus distance, and 1 if the distance in _FocusTex holds instead.
#vector _Distance 0.5 0.5 10 0
#float _FocalF 0.05
#float _LensCoeffFactor
#float _MaxCoC 0.01
#float _RcpMaxCoC 100
#float _RcpAspect 1
#pass FETCH_FOCUS
#pass COC_CALCULATION
#pass DOWNSAMPLE_AND_PREFILTER
#pass BOKEH_SMALL
#pass BOKEH_MEDIUM
#pass BOKEH_LARGE
#pass BOKEH_VERY_LARGE
#pass POST_FILTER
#pass COMBINE

// In a byte, 128 is exactly sharp.
float packCircle(float circle)
{
    return (circle * 127.0 + 128.0) / 255.0;
}

float unpackCircle(float stored)
{
    return (stored * 255.0 - 128.0) / 127.0;
}

// The lens gives the same number of pixels at any size. They count as those of a photo of 1080 lines, so that the view shows
// the blur that the photo will have.
float blurScale()
{
    return shorterSide() / 1080.0;
}

// The radius of the largest blur, as a share of the picture's height.
float largestBlur()
{
    return _MaxCoC * blurScale();
}

#if defined(FETCH_FOCUS)
void main()
{
    fragColor = vec4(1.0 / (1.0 + distanceAt(_Distance.xy)));
}
#elif defined(COC_CALCULATION)
void main()
{
    float tapped = 1.0 / max(texelFetch(_FocusTex, ivec2(0), 0).r, 1e-5) - 1.0;
    float focus = max(_Distance.w > 0.5 ? tapped : _Distance.z, _FocalF + 1e-3);
    float away = distanceAt(uv);

    // The focus lies at the eye bones, inside the head. So much before and behind it stays sharp, and with that the face.
    const float SHARP_METRES = 0.12;
    float beyond = away - clamp(away, focus - SHARP_METRES, focus + SHARP_METRES);
    float circle = beyond * _LensCoeffFactor / ((focus - _FocalF) * max(away, 1e-4));
    fragColor = vec4(packCircle(clamp(circle * _RcpMaxCoC, -1.0, 1.0)));
}
#elif defined(DOWNSAMPLE_AND_PREFILTER)
void main()
{
    // The nearest of four pixels speaks for all, so that a sharp edge leaves no halo on what lies behind it.
    vec4 circles = textureGather(_CoCTex, uv);
    fragColor = vec4(texture(_MainTex, uv).rgb, min(min(circles.x, circles.y), min(circles.z, circles.w)));
}
#elif defined(POST_FILTER)
void main()
{
    // Within one texel, the spread of four readings grows as the root of their reach.
    vec2 reach = min(0.5 * blurScale() * blurScale(), 1.0) / vec2(textureSize(_MainTex, 0));
    fragColor = 0.25 * (texture(_MainTex, uv + reach) + texture(_MainTex, uv - reach)
        + texture(_MainTex, uv + vec2(reach.x, -reach.y)) + texture(_MainTex, uv - vec2(reach.x, -reach.y)));
}
#elif defined(COMBINE)
#include "Include/Step.inc"

vec3 shade(vec3 color)
{
    vec4 blurred = texture(_DepthOfFieldTex, uv);
    float pixels = unpackCircle(texelFetch(_CoCTex, ivec2(uv * _Picture.xy), 0).r) * largestBlur() * _Picture.y;
    float own = smoothstep(0.75, 2.5, abs(pixels));

    // The blur has evened out the grain, which a film has in and out of focus alike.
    return mix(color, grained(blurred.rgb), own + blurred.a - own * blurred.a);
}
#else
#if defined(BOKEH_SMALL)
const int TAPS = 12;
#elif defined(BOKEH_MEDIUM)
const int TAPS = 20;
#elif defined(BOKEH_LARGE)
const int TAPS = 40;
#else
const int TAPS = 64;
#endif

// Gathers the neighbours whose discs reach this pixel. Alpha becomes the share of it that things before the focus cover.
void main()
{
    vec2 size = vec2(textureSize(_MainTex, 0));
    vec2 radius = largestBlur() * vec2(_RcpAspect, 1.0) * size;
    float sharpness = radius.y;
    vec4 center = texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0);
    float own = unpackCircle(center.a);
    vec4 behind = vec4(center.rgb * center.rgb, 1.0) * 0.5;
    vec4 before = vec4(0.0);
    float cover = 0.0;
    for (int tap = 0; tap < TAPS; tap++)
    {
        // A sunflower's seeds fill a disc evenly.
        float away = sqrt((float(tap) + 0.5) / float(TAPS));
        vec2 offset = away * vec2(cos(2.39996 * float(tap)), sin(2.39996 * float(tap)));
        vec4 other = texelFetch(_MainTex, ivec2(clamp(gl_FragCoord.xy + offset * radius, vec2(0.0), size - 1.0)), 0);
        float circle = unpackCircle(other.a);

        // Light adds up as the square of the stored value, and what is nearly white was brighter than that.
        vec3 light = other.rgb * other.rgb;
        float glare = light.g * max(light.r, light.b);
        vec4 weighted = vec4(light, 1.0) * (1.0 + 3.0 * glare * glare);

        // A disc of less than a pixel covers nothing, however close together the taps of a small picture lie.
        float covers = clamp(-circle * sharpness - max(away * sharpness - 0.5, 0.25), 0.0, 1.0);
        behind += weighted * clamp((min(own, circle) - away) * sharpness + 1.0, 0.0, 1.0);
        before += weighted * covers;
        cover += covers;
    }

    cover = min(2.0 * cover / float(TAPS), 1.0);
    float share = max(cover, own < 0.0 ? min(before.a, 1.0) : 0.0);
    fragColor = vec4(sqrt(mix(behind.rgb / behind.a, before.rgb / max(before.a, 1e-4), share)), cover);
}
#endif
