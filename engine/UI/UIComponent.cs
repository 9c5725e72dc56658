using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>
/// A component of an object whose transform is a <see cref="UIRect"/>. Overrides of its life cycle call the base.
/// </summary>
public abstract class UIComponent : Component
{
    private Vector2? reportedSize;

    public UIRect Rect =>
        field ??= Transform as UIRect ?? throw new InvalidOperationException($"{this} needs an object with a rectangle.");

    protected override void OnEnabled() => InvalidateLayout();

    protected override void OnDisabled() => InvalidateLayout();

    /// <summary>Runs during layout, for the first size and for each other one that the rectangle settles on.</summary>
    protected virtual void OnResized()
    {
    }

    /// <summary>Runs after each layout that touched the rectangle.</summary>
    protected virtual void OnLaidOut()
    {
    }

    protected void InvalidateLayout()
    {
        if (Owner is not null)
            Rect.InvalidateLayout();
    }

    /// <summary>Stores a setting that the layout depends on; tells whether it changed.</summary>
    protected bool SetLayout<T>(ref T setting, T value)
    {
        if (EqualityComparer<T>.Default.Equals(setting, value))
            return false;

        setting = value;
        InvalidateLayout();
        return true;
    }

    internal void ReportLayout()
    {
        if (reportedSize != Rect.Size)
        {
            reportedSize = Rect.Size;
            OnResized();
        }

        OnLaidOut();
    }
}
