namespace Kelvo.Main.Studio.Stage;

/// <summary>One of the shapes that a photo can have.</summary>
/// <param name="aspect">Width over height, for the bars and the frame; 0 follows the window.</param>
/// <param name="captureResolution">The pixels of a photo that lies on its side.</param>
public sealed record AspectParameter(float aspect, string label, Vector2Int captureResolution);
