namespace Kelvo.View;

/// <summary>The bindings to the view model's fonts, for a <see cref="Label"/> or any other text.</summary>
public static class Fonts
{
    public static Binding Regular { get; } = Bind<ViewModel>(model => model.Resources.RegularFont);
    public static Binding Bold { get; } = Bind<ViewModel>(model => model.Resources.BoldFont);
    public static Binding Icons { get; } = Bind<ViewModel>(model => model.Resources.IconsFont);
}
