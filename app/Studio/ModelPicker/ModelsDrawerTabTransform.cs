using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.Main.View.Studio.Stage.ModelsDrawerTabTransform>;
using static Kelvo.Main.View.Studio.Stage.PickerParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The model picker's two tabs, in a bar that scrolls sideways where the drawer is narrow.</summary>
public sealed class ModelsDrawerTabTransform : Element
{
    private static readonly Color Ink = new Color32(50, 50, 50);

    public static readonly BindableProperty<Rect> InnerSafeAreaProperty = Declare(nameof(InnerSafeArea), default(Rect));

    private readonly ScrollRect scroll = new() { Vertical = false };

    public ModelsDrawerTabTransform()
    {
        var tabs = new Element
        {
            X = Fixed(0, anchor: 0, pivot: 0), Y = Fill(), [BodyProperty] = Bind(scroll, node => node.Content),
            Children =
            {
                new ContentSizeFitter { Horizontal = ContentFit.Preferred },
                new HorizontalLayoutGroup
                {
                    ChildAlignment = Alignment.MiddleLeft, Padding = new(Left: 7, Right: 7), ExpandsWidth = false,
                    ExpandsHeight = false,
                },
                Followed(OwnTab()),
                Followed(HeartedTab()),
            },
        };
        Build(new LayoutElement { MinHeight = 28, PreferredHeight = 28 }, new RectMask(), scroll, new Element
        {
            X = Across(Bind(this, bar => bar.InnerSafeArea)), Y = Fill(), [BodyProperty] = Bind(scroll, node => node.Viewport),
            Children = { new Image { Color = Color.Clear }, tabs },
        });
    }

    public Signal OnTabSelected { get; } = new();

    /// <summary>The part of the drawer that lies in the screen's safe area.</summary>
    public Rect InnerSafeArea { get => GetValue(InnerSafeAreaProperty); set => SetValue(InnerSafeAreaProperty, value); }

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

    /// <summary>A drawer at the side has no room for both tabs, so the one that is selected comes into view.</summary>
    private ModelsDrawerTabItemTransform Followed(ModelsDrawerTabItemTransform tab)
    {
        tab.OnSelectionChanged.AddListener(() =>
        {
            if (!tab.IsSelected)
                return;

            if (tab.Body is { Owner.IsActiveInHierarchy: true } shown)
                scroll.Body?.Reveal(shown);

            OnTabSelected.Invoke();
        });
        return tab;
    }
}
