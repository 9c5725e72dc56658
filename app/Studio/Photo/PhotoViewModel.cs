namespace Kelvo.Main.Studio.Photo;

/// <summary>The photo mode of whichever stage is entered.</summary>
public sealed partial class PhotoViewModel
{
    /// <summary>The shape of a photo; only <see cref="Full"/> follows the window.</summary>
    public enum AspectRatio
    {
        Full,
        Wide,
        Film,
        Standard,
        Square,
    }
}
