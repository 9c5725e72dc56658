using Kelvo.Engine.Animation;

namespace Kelvo.Content.Thumbnails;

/// <summary>
/// Where the camera looks: at a bone plus an offset, so that <paramref name="Height"/> metres fill the picture.
/// </summary>
/// <param name="Azimuth">Degrees from the front towards the character's left.</param>
/// <param name="Altitude">Degrees from above.</param>
public sealed record Framing(HumanBone Bone, Vector3 Offset, float Height, float Azimuth = 0, float Altitude = 0);
