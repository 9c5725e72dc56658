/*
 * Offers the user's own models and the hearted ones as two tabs. Each tab is bound to a flag of
 * the picker, and that binding is what changes the list; OnTabSelected only tells that it
 * happened, which the picker page uses to scroll back to the start. Unlike the page's panels, the
 * bar is built once for both window shapes and turns its layout by SafeAreaIsWide.
 */
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.Main.View.Studio.Stage.ModelsDrawerTabTransform>;
using static Kelvo.Main.View.Studio.Stage.PickerParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The model picker's two tabs: side by side, or one above the other in the narrow drawer of a wide window.</summary>
public sealed class ModelsDrawerTabTransform : Element
{
    private static readonly Color Ink = new Color32(50, 50, 50);

    public static readonly BindableProperty<Rect> InnerSafeAreaProperty = Declare(nameof(InnerSafeArea), default(Rect));

    public ModelsDrawerTabTransform()
    {
        // Takes the width of the safe area, while the layout group around it pads the left by the
        // area's X. With X 40 and a width of 300 the tabs have the space from 40 to 340, less
        // their own padding of 7 on either side.
        var tabs = new Element
        {
            Children =
            {
                new LayoutElement
                {
                    MinHeight = 28, [LayoutElement.PreferredWidthProperty] = Bind(this, bar => bar.InnerSafeArea.Width),
                },
                new HorizontalOrVerticalLayoutGroup
                {
                    ChildAlignment = Alignment.MiddleLeft, Padding = new(Left: 7, Right: 7, Top: 6, Bottom: 6),
                    ExpandsHeight = false,
                    [HorizontalOrVerticalLayoutGroup.IsVerticalProperty] = Bind<MainViewModel>(main => main.SafeAreaIsWide),
                    [HorizontalOrVerticalLayoutGroup.ExpandsWidthProperty] = Bind<MainViewModel>(main => main.SafeAreaIsWide),
                },
                Reported(OwnTab()),
                Reported(HeartedTab()),
            },
        };
        Build(
            new HorizontalLayoutGroup
            {
                ExpandsWidth = false, ExpandsHeight = false,
                [HorizontalLayoutGroup.PaddingLeftProperty] = Bind(this, bar => bar.InnerSafeArea.X),
            },
            tabs);
    }

    public Signal OnTabSelected { get; } = new();

    /// <summary>The part of the drawer that lies in the screen's safe area.</summary>
    public Rect InnerSafeArea { get => GetValue(InnerSafeAreaProperty); set => SetValue(InnerSafeAreaProperty, value); }

    /// <summary>
    /// The label is a fixed string, whereas the words of the other tab come from the picker's
    /// texts.
    /// </summary>
    private static ModelsDrawerTabItemTransform OwnTab() =>
        new(new Element { Children = { new Label("Kelvo Hub", TextSize, Ink) { Alignment = Alignment.MiddleCenter } } })
        {
            Name = "OwnTab",
            [ModelsDrawerTabItemTransform.IsSelectedProperty] = FromPicker(picker => picker.IsKelvoHubCharacterModelsSelected),
        };

    private static ModelsDrawerTabItemTransform HeartedTab() => new(CenteredRow(
        spacing: 1,
        Words(PickerText(texts => texts.HeartedCharacterPrefix), Ink),
        Heart(),
        Words(PickerText(texts => texts.HeartedCharacterSuffix), Ink)))
    {
        Name = "HeartedTab",
        [ModelsDrawerTabItemTransform.IsSelectedProperty] = FromPicker(picker => picker.IsKelvoHubHeartedCharacterModelsSelected),
    };

    /// <summary>
    /// Going from one tab to the other changes both, and both raise their signal. The check lets
    /// only the newly selected one through, so a switch is reported once. It returns the same tab,
    /// so the call can stand in the list of children.
    /// </summary>
    private ModelsDrawerTabItemTransform Reported(ModelsDrawerTabItemTransform tab)
    {
        tab.OnSelectionChanged.AddListener(() =>
        {
            if (tab.IsSelected)
                OnTabSelected.Invoke();
        });
        return tab;
    }
}
