using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.UI;

/// <summary>What one speech bubble says and whom it follows.</summary>
/// <param name="renderTextureScaleDenominator">How many times smaller than the screen the camera's target is.</param>
/// <param name="speaker">As a rule, an avatar's head bone.</param>
public sealed class SpeechBubbleData(Camera camera, int renderTextureScaleDenominator, SceneObject? speaker, string message)
{
    public string Message => message;

    /// <summary>
    /// Puts the bubble where the speaker's position plus an offset is seen; once the speaker has gone, it stays.
    /// </summary>
    public void MoveSpeechBubble(SceneTransform speechBubbleTransform, Vector3 point)
    {
        if (!speaker.Exists() || !camera.Exists())
            return;

        var pixel = camera.WorldToScreen(speaker.Transform.Position + point) with { Z = 0 } * renderTextureScaleDenominator;
        if (MathUtil.IsFinite(pixel))
            speechBubbleTransform.Position = pixel;
    }
}
