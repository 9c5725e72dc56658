// A surface that shows its own colour, whatever the light.

#include "Include/Plain.inc"
#include "Include/Dissolve.inc"

#vector _InSight 0 0 0 0  // with the keyword _GIVES_WAY: the middle of what this must not hide from the eye, and its radius
#vector _Wall 0 0 0 1     // with the same: the plane of a wall behind which the eye is, with its normal away from the eye
#float _Returned 0        // with the same: the share that is there again of what was left out because of that wall
#float _LastStretch 0.15  // with the same: the share of the way to that, at its end, on which this stays; the ground has its own
#float _LeastDistance 0   // with the same: how far from the eye this is seen in full
#float _IsUpright 0       // with the same: 1 for walls and what hangs on them, which hide only what is behind them

#fragment
#ifdef _GIVES_WAY
// Leaves out the more of the pixels, the more this is in the way.
bool givesWay()
{
    vec3 here = worldPosition - eye.xyz;
    vec3 there = _InSight.xyz - eye.xyz;
    float share = dot(here, there) / max(dot(there, there), 1e-4);
    float radius = _InSight.w * share;
    float cover = (length(here - there * share) - 0.7 * radius) / max(0.3 * radius, 1e-4);
    float belowFeet = (1.0 - _IsUpright) * (_InSight.y - 1.15 * _InSight.w - worldPosition.y) / 0.01;
    cover = max(cover, 2.0 - (1.0 - share) / (belowFeet > 0.0 ? 0.15 : _LastStretch));
    cover = min(cover, (length(here) - 0.5 * _LeastDistance) / max(0.5 * _LeastDistance, 1e-4));

    // What hangs on the wall would be seen from behind, in pieces; the floor, which is below the feet, goes on there.
    float beforeWall = (dot(_Wall, vec4(worldPosition, 1.0)) - 0.3) / 0.1;
    cover = min(cover, max(max(beforeWall, belowFeet), _Returned));

    // Beside somebody who stands before it, a wall would show a hole.
    float beforeThis = dot(worldNormal, there - here) * -sign(dot(worldNormal, here));
    cover = max(cover, _IsUpright * (beforeThis - 0.05) / 0.1);
    return _InSight.w > 0.0 && cover <= dissolveThreshold();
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
