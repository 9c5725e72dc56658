namespace Kelvo.View;

/// <summary>Lies over a page while something is awaited: it shows the indicator and takes every touch.</summary>
public sealed class LoadingCoverTransform : Element
{
    public LoadingCoverTransform(Binding isLoading, Color veil)
    {
        Name = "Loading";
        X = Fill();
        Y = Fill();
        this[IsActiveProperty] = isLoading;
        Build(
            new LayoutElement { IgnoreLayout = true },
            new Image { Color = veil },
            new LoadingIndicatorTransform { X = Fixed(18), Y = Fixed(18) });
    }
}
