using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Camera;

/// <summary>How far behind the head the user wants the camera, in metres.</summary>
public sealed class Zoom
{
    [Setting]
    public float Distance { get; set; } = 2.7f;

    [Setting]
    public float Min { get; set; } = 0.5f;

    [Setting]
    public float Max { get; set; } = 10;

    [Setting]
    public float Sensitivity { get; set; } = 1;

    public void SetDistance(float distance) => Distance = distance;

    public void OnZoom(float input) => Distance = Math.Clamp(Distance + Sensitivity * input, Min, Max);
}
