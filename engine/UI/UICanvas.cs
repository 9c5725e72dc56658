using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>
/// The root of a tree of elements that is drawn over the 3D picture and takes input. Its rectangle covers the screen,
/// and world space below it is the screen in pixels, from the lower left corner.
/// </summary>
public sealed class UICanvas : UIComponent
{
    private static readonly List<UICanvas> Shown = [];

    static UICanvas()
    {
        UIInput.Start();
        UIOverlay.Start();
    }

    /// <summary>The shown canvases, from the lowest to the topmost.</summary>
    public static IReadOnlyList<UICanvas> All => Shown;

    /// <summary>Pixels for each canvas unit; unless it is set, what the screen recommends.</summary>
    public float ScaleFactor
    {
        get => FixedScale > 0 ? FixedScale : Screen.PixelsPerUnit;
        set => FixedScale = value;
    }

    /// <summary>A canvas of a higher order lies on top.</summary>
    [Setting]
    public int SortOrder
    {
        get;
        set
        {
            field = value;
            if (Shown.Remove(this))
                Show();
        }
    }

    [Setting] private float FixedScale { get; set => SetLayout(ref field, float.IsFinite(value) ? value : 0); }

    public static UICanvas Create(string name = "Canvas") => UIRect.Create(name).Owner.AddComponent<UICanvas>();

    protected override void OnEnabled()
    {
        Show();
        CoverScreen();
    }

    protected override void OnDisabled() => Shown.Remove(this);

    internal static void CoverScreenWithAll()
    {
        foreach (var canvas in Shown)
            canvas.CoverScreen();
    }

    private void Show() => Shown.Insert(Shown.FindLastIndex(other => other.SortOrder <= SortOrder) + 1, this);

    private void CoverScreen()
    {
        Rect.LocalScale = new Vector3(ScaleFactor);
        Rect.SizeDelta = Screen.Size / ScaleFactor;
        Rect.AnchoredPosition = Screen.Size * Rect.Pivot;
    }
}
