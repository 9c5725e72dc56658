#pragma warning disable
namespace Kelvo.Main.Studio.Stage;

/// <summary>The photo mode of whichever stage is entered.</summary>
public sealed partial class PhotoViewModel(StudioModel studioModel, StageViewModel stage)
{
    public void UpdateMode() { }
    public void ChangeAspectParameter(AspectRatio aspect) { }
    public void UpdatePostProcessParameters() { }
    public void ClearFilter() { }
    public void UpdateLastWindowSize() { }
    public void UpdateSafeArea() { }
    public void Release() { }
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
