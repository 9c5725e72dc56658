// A surface that shows its own colour, whatever the light.

#include "Include/Plain.inc"

#fragment
void main()
{
    fragColor = surfaceColor();
}
