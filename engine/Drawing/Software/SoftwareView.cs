namespace Kelvo.Engine.Drawing.Software;

/// <summary>What it takes to know of a camera's drawing to tell which triangles can show in it.</summary>
/// <param name="PixelAMetre">The height of one of the picture's pixels at a depth of one metre.</param>
internal readonly record struct SoftwareView(Vector3 Eye, float PixelAMetre, SampleGrid Grid);
