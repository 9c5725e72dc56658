// Lays film grain over the whole picture.
#include "Include/Effect.inc"
#include "Include/Step.inc"
#include "Include/Grain.inc"

vec3 shade(vec3 color)
{
    return grained(color);
}
