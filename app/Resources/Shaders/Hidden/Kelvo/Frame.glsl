// A border round the centred photo, and over all that lies outside it. Lengths are in pixels.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#texture _FrameTexture
#float _Width
#float _Aspect 1
// The year's last two digits, the month and the day.
#vector _Date
#pass SIMPLE_WHITE
#pass ROUNDED_WHITE
#pass SIMPLE_BLACK
#pass ROUNDED_BLACK
#pass CINEMA_BLACK
#pass FUJI
#pass COMIC

// How far a point lies outside a box round the origin; negative within.
float outsideBox(vec2 point, vec2 halfSize, float radius)
{
    vec2 beyond = abs(point) - halfSize + radius;
    return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
}

float coverage(float inside)
{
    return clamp(inside + 0.5, 0.0, 1.0);
}

// How far a point lies from the lit bars of a digit that is 1 wide and 2 high.
float outsideDigit(vec2 point, int digit)
{
    const int lit[10] = int[](0x3F, 0x06, 0x5B, 0x4F, 0x66, 0x6D, 0x7D, 0x07, 0x7F, 0x6F);
    const vec2 middles[7] = vec2[](
        vec2(0, 1), vec2(0.5, 0.5), vec2(0.5, -0.5), vec2(0, -1), vec2(-0.5, -0.5), vec2(-0.5, 0.5), vec2(0, 0));
    int bars = lit[clamp(digit, 0, 9)];
    float nearest = 9.0;
    for (int bar = 0; bar < 7; bar++)
    {
        float away = outsideBox(point - middles[bar], bar % 3 == 0 ? vec2(0.45, 0.13) : vec2(0.13, 0.45), 0.13);
        nearest = min(nearest, (bars >> bar & 1) == 1 ? away : 9.0);
    }

    return nearest;
}

// The date as "'26 12 8". The point counts from the middle of its right end, in widths of a digit.
float outsideDate(vec2 point)
{
    const float pitch = 1.6;
    point.x -= 0.1 * point.y;
    float right = 0.0;
    vec2 inDigit = vec2(9.0);
    int digit = 0;
    for (int part = 2; part >= 0; part--)
    {
        int number = int(_Date[part]);
        float digits = part == 0 || number > 9 ? 2.0 : 1.0;
        float place = floor((right - point.x) / pitch);
        if (place >= 0.0 && place < digits)
        {
            inDigit = point - vec2(right - (place + 0.5) * pitch, 0.0);
            digit = place == 0.0 ? number % 10 : number / 10;
        }

        right -= (digits + 0.6) * pitch;
    }

    float apostrophe = outsideBox(point - vec2(right + 0.4 * pitch, 0.75), vec2(0.12, 0.35), 0.12);
    return min(outsideDigit(inDigit, digit), apostrophe);
}

vec3 shade(vec3 color)
{
    const vec3 paper = vec3(0.992, 0.988, 0.98);
    const vec3 ink = vec3(0.04, 0.035, 0.045);
    vec2 point = fromCenter();
    vec2 photo = _Aspect > 0.0 ? min(_Picture.xy, vec2(_Picture.y * _Aspect, _Picture.x / _Aspect)) : _Picture.xy;
    float shorter = min(photo.x, photo.y);
    float band = 0.5 * _Width * shorter;
    vec2 window = 0.5 * photo - band;

    // A band may be wider by this much and still stay clear of the logo.
    float spare = min(2.0 * band, 0.028 * shorter);

#if defined(SIMPLE_WHITE)
    return mix(color, paper, coverage(outsideBox(point, window, 0.0)));
#elif defined(ROUNDED_WHITE)
    return mix(color, paper, coverage(outsideBox(point, window, 2.0 * spare)));
#elif defined(SIMPLE_BLACK)
    return mix(color, ink, coverage(outsideBox(point, window, 0.0)));
#elif defined(ROUNDED_BLACK)
    return mix(color, ink, coverage(outsideBox(point, window, 2.0 * spare)));
#elif defined(CINEMA_BLACK)
    vec3 bar = ink;
    float height = band + spare;
#ifdef HAS_FrameTexture
    // The strip's bars are the outer 104 of its 1024 lines, and it repeats sideways.
    float inwards = clamp((0.5 * photo.y - abs(point.y)) / height, 0.01, 0.98) * 104.0 / 1024.0;
    vec2 place = vec2(point.x / height * 104.0 / 1024.0, point.y < 0.0 ? inwards : 1.0 - inwards);
    bar = textureLod(_FrameTexture, place, log2(104.0 / height)).rgb;
    bar = abs(point.y) < 0.5 * photo.y - height ? vec3(0.11, 0.102, 0.118) : bar;
#endif
    return mix(color, bar, coverage(outsideBox(point, vec2(0.5 * photo.x - 0.25 * band, 0.5 * photo.y - height), 0.1 * band)));
#elif defined(FUJI)
    // The paper is the lower fifth of the image, and its grain is mirrored to and fro.
    vec2 grain = abs(fract(point / shorter * vec2(0.55, 2.8)) * 2.0 - 1.0);
    float outside = outsideBox(point - vec2(0.0, 0.5 * spare), window - vec2(0.0, 0.5 * spare), 0.06 * band);
    vec3 card = textureLod(_FrameTexture, vec2(0.05, 0.01) + grain * vec2(0.9, 0.18), 0.0).rgb;
    card *= 1.0 - 0.16 * (1.0 - smoothstep(0.0, 0.1 * band + 1.0, outside));

    float digit = 0.17 * (band + spare);
    float date = outsideDate((point - vec2(window.x, 0.5 * (band + spare - photo.y))) / digit) * digit;
    return mix(color, mix(card, vec3(0.91, 0.455, 0.235), coverage(-date)), coverage(outside));
#else
    // A panel, inked by hand: the line swells and thins.
    vec2 along = point / shorter;
    float line = 0.3 * spare * (1.0 + 0.15 * sin(9.0 * along.x + 5.0 * along.y) + 0.1 * sin(23.0 * along.y - 17.0 * along.x));
    float outside = outsideBox(point, window, 0.0);
    return mix(mix(color, ink, coverage(outside + line)), paper, coverage(outside));
#endif
}
