using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.UI;

/// <summary>What one speech bubble says and whom it follows.</summary>
/// <param name="renderTextureScaleDenominator">How many times smaller than the screen the camera's target is.</param>
/// <param name="speaker">As a rule, an avatar's head bone.</param>
public sealed class SpeechBubbleData(Camera camera, int renderTextureScaleDenominator, SceneObject? speaker, string message)
{
    private static readonly Vector3 OutOfSight = new(-100_000, -100_000, 0);

    public string Message => message;

    /// <summary>
    /// Puts the bubble where the speaker's position plus an offset is seen; once the speaker has gone, it stays. The
    /// bubble of a speaker behind the camera waits off the screen, where its time runs on.
    /// </summary>
    public void MoveSpeechBubble(SceneTransform speechBubbleTransform, Vector3 point)
    {
        if (!speaker.Exists() || !camera.Exists())
            return;

        var pixel = camera.WorldToScreen(speaker.Transform.Position + point);
        speechBubbleTransform.Position =
            pixel.Z > 0 && MathUtil.IsFinite(pixel) ? pixel with { Z = 0 } * renderTextureScaleDenominator : OutOfSight;
    }
}
