// A surface that shows its own colour, whatever the light.

#include "Include/Plain.inc"
#include "Include/Dissolve.inc"

#vector _InSight 0 0 0 0  // with the keyword _GIVES_WAY: the middle of what this must not hide from the eye, and its radius
#matrix _Wall             // with the same: the space in which a wall before the eye, and what hangs on it, is from -1 to 1
#float _Returned 1        // with the same: the share that is there again of what was left out because of that wall
#float _UpperHalf 1       // with the same: how high that is, which is more or less than it is wide
#float _Feet 0            // with the same: how high the ground may be that stays, whatever is behind it
#float _Room 0.5          // with the same: up to where nothing is left before the eye; at twice that all is there
#float _LastStretch 0.15  // with the same: the share of the way to that, at its end, on which this stays; the ground has its own
#float _IsUpright 0       // with the same: 1 for walls and what hangs on them, which hide only what is behind them

#fragment
#ifdef _GIVES_WAY
// How much farther from the eye this is than the front of that wall; without end beside the wall.
float beyondWall()
{
    vec3 start = (_Wall * vec4(eye.xyz, 1.0)).xyz;
    vec3 way = (_Wall * vec4(worldPosition, 1.0)).xyz - start;
    vec3 middle = -start / way;
    vec3 reach = abs(1.0 / way);
    vec3 entries = middle - reach;
    vec3 exits = middle + reach;
    float exit = min(min(exits.x, exits.y), exits.z);
    return max(max(entries.x, entries.y), entries.z) > exit ? 1e4 : (1.0 - exit) * length(worldPosition - eye.xyz);
}

// Whether this pixel is left out: the more this is in the way, the smaller is the share that is kept.
bool givesWay()
{
    vec3 here = worldPosition - eye.xyz;
    vec3 there = _InSight.xyz - eye.xyz;
    float share = dot(here, there) / max(dot(there, there), 1e-4);
    float radius = _InSight.w * share;
    vec3 aside = here - there * share;
    aside.y *= 1.4 * _InSight.w / _UpperHalf;
    float kept = (length(aside) - 0.7 * radius) / max(0.3 * radius, 1e-4);
    float belowFeet = (1.0 - _IsUpright) * (_Feet - worldPosition.y) / 0.01;

    // Right before the lens a post or a leaf would fill half the picture, wherever the avatar is.
    kept = min(kept, max(length(here) / _Room - 1.0, belowFeet));

    // A wall is known to be before the avatar however near it is, unless it goes on past them.
    float lastStretch = belowFeet > 0.0 ? 0.15 : mix(_LastStretch, 0.02, _IsUpright);
    kept = max(kept, 2.0 - (1.0 - share) / lastStretch);

    // What hangs on the wall would be seen from behind, in pieces; the floor, which is below the feet, goes on there.
    if (_Returned < 1.0)
        kept = min(kept, max(max(beyondWall() / 0.1, belowFeet), _Returned));

    // Beside somebody who stands before it, a wall would show a hole.
    float beforeThis = dot(worldNormal, there - here) * -sign(dot(worldNormal, here));
    kept = max(kept, _IsUpright * (beforeThis - 0.05) / 0.1);
    return _InSight.w > 0.0 && kept <= dissolveThreshold();
}
#endif

void main()
{
#ifdef _GIVES_WAY
    if (givesWay())
        discard;
#endif
    fragColor = surfaceColor();
}
