/*
 * Lays out the tab column over the model and a panel that holds a preset section and a parameter
 * section. Both sections are built once, in the constructor, and bindings to ModelEditor decide
 * which of them and which of their swatch rows are active. Switching category therefore changes
 * flags and item lists, not the element tree. The corner shapes and the slider scroll are kept in
 * fields because they are adjusted after the build.
 */
using Kelvo.Main.ModelEditor.ColorItem.View;
using Kelvo.Main.ModelEditor.Configuration.View;
using Kelvo.Main.ModelEditor.EyeColorSet.View;
using Kelvo.Main.ModelEditor.SkinColorSet.View;

namespace Kelvo.Main.View;

/// <summary>The editor's main screen: tabs for face, hair and body, and below them presets, colours or sliders.</summary>
public sealed class ModelPresetsSelectorTransform : PresetScreen
{
    /// <summary>
    /// Also the left radius of the outer tabs while the frame's X is above 0; at 0, or without a
    /// frame, the left side is square.
    /// </summary>
    private const float TabCorner = 3;

    /// <summary>
    /// The PropertyChanged handler changes these two instances in place, so they must be the very
    /// ones handed to Tab.
    /// </summary>
    private readonly CornerRadius topTab = new() { TopRight = TabCorner }, bottomTab = new() { BottomRight = TabCorner };
    /// <summary>
    /// Handed to the slider column in ParameterSection and kept here so that OnCategoryChanged can
    /// rewind it.
    /// </summary>
    private readonly ScrollRect slidersScroll = new();

    public ModelPresetsSelectorTransform() : base(ModelPresetModificationOrigin.ModelPresetsSelector)
    {
        PresetsScroll[ScrollRect.BodyProperty] = Bind(main => main.PresetsScrollRect);
        // Both sections go into the same panel, whose own visibility follows IsPresetBarActive.
        var panel = PresetArea(categorySpacing: 0, PresetSection(), ParameterSection());
        BuildFrame(OverModel(Tabs()), ShownWhile(Bind(main => main.ModelEditor!.IsPresetBarActive), panel));

        // The tabs hang on the window's edge, but where a wide window leaves them free they are round on both sides.
        PropertyChanged += (_, _) => topTab.TopLeft = bottomTab.BottomLeft = Frame is { X: > 0 } ? TabCorner : 0;
    }

    protected override void SetActionAreaSize(float height) => Model.SetModelPresetsSelectorActionAreaSize(height);

    /// <summary>
    /// Sends the sliders back to the start, so that a new category doesn't open at the old one's
    /// scroll position. Body may still be null, in which case there is nothing to rewind.
    /// </summary>
    protected override void OnCategoryChanged()
    {
        base.OnCategoryChanged();
        slidersScroll.Body?.ReturnToStart();
    }

    /// <summary>
    /// The Hair tab gets a fresh CornerRadius that the constructor's handler never touches, as it
    /// has a neighbour on both sides.
    /// </summary>
    private Element Tabs() => new()
    {
        Children =
        {
            new LayoutElement { FlexibleWidth = 0 },

            // The tabs stand in the middle of the model area, which the navigation bar is a part of.
            new VerticalLayoutGroup { ChildAlignment = Alignment.MiddleCenter, ExpandsHeight = false, PaddingTop = -24 },
            Tab(
                "Face", Glyphs.FaceEdit, Bind(main => main.ModelEditor!.IsFaceCategorySelected),
                Bind(main => main.ModelEditor!.FaceCategoryTextColor), topTab),
            Tab(
                "Hair", Glyphs.HairEdit, Bind(main => main.ModelEditor!.IsHairCategorySelected),
                Bind(main => main.ModelEditor!.HairCategoryTextColor), new()),
            Tab(
                "Body", Glyphs.BodyEdit, Bind(main => main.ModelEditor!.IsBodyCategorySelected),
                Bind(main => main.ModelEditor!.BodyCategoryTextColor), bottomTab),
        },
    };

    /// <summary>
    /// Colours the ground it is given and adds it as a child, so each tab needs a CornerRadius of
    /// its own. The toggle comes last to lie over the icon and take taps on the whole tab. Gray40
    /// is only the icon's starting colour, since the binding sets Text.ColorProperty.
    /// </summary>
    private static Element Tab(string name, string glyph, Binding isSelected, Binding color, CornerRadius ground)
    {
        ground.Color = FloatingGround;
        return new Element
        {
            Name = name,
            Children =
            {
                ground,
                new VerticalLayoutGroup { Padding = new(5, 5, 5, 5), ExpandsHeight = false },
                new Element { Children = { new Icon(glyph, 10, Gray40) { [Text.ColorProperty] = color } } },
                PointerShade.Over(new Toggle { [Toggle.IsOnProperty] = isSelected }, TabCorner),
            },
        };
    }

    /// <summary>
    /// Each swatch row has its own condition inside the section's. The grid shows
    /// PresetSelectionBarItems, which the category announces again when its slider option comes or
    /// goes.
    /// </summary>
    private Element PresetSection() => Section(
        Bind(main => main.ModelEditor!.IsPresetCategorySelected),
        ShownWhile(
            Bind(main => main.ModelEditor!.IsColorEyeSetSelectable),
            SwatchRow(
                "EyeColorSets", Bind(main => main.ModelEditor!.EyeColorSetCollection.ColorSetItems),
                new EyeColorSetItemDataTemplateSelector(), 24)),
        ShownWhile(
            Bind(main => main.ModelEditor!.IsColorSelectable),
            SwatchRow(
                "Colors", Bind(main => main.ModelEditor!.ColorCollection.ColorItems), new ColorItemDataTemplateSelector(), 24)),
        PresetGrid(Bind(main => main.ModelEditor!.SelectedBodyPresetCategory!.PresetSelectionBarItems)));

    /// <summary>
    /// The list must be built with slidersScroll, or OnCategoryChanged would rewind a scroll that
    /// isn't shown.
    /// </summary>
    private Element ParameterSection() => Section(
        Bind(main => main.ModelEditor!.IsParameterCategorySelected),
        ShownWhile(
            Bind(main => main.ModelEditor!.IsSkinColorSetSelectable),
            SwatchRow(
                "SkinColorSets", Bind(main => main.ModelEditor!.SkinColorSetCollection.ColorSetItems),
                DataTemplate.Of<SkinColorSetItemCellTransform>(), 24)),
        ScrollLists.Column(
            Bind(main => main.ModelEditor!.SelectedParameters), new ParameterDataTemplateSelector(),
            new VerticalLayoutGroup { Spacing = 6, Padding = new(Left: 9, Right: 9, Top: 6, Bottom: 18) }, slidersScroll));

    /// <summary>
    /// The condition sits on the outer element, so hiding a section hides its rows whatever their
    /// own flags say.
    /// </summary>
    private static Element Section(Binding isShown, params MarkupNode[] rows) =>
        ShownWhile(isShown, new Element { Children = { new VerticalLayoutGroup { ExpandsHeight = false }, rows } });

    /// <summary>
    /// Sets the binding on the element itself and returns that same element, without a wrapper. To
    /// combine two conditions, nest elements as Section does.
    /// </summary>
    private static Element ShownWhile(Binding isShown, Element element)
    {
        element[IsActiveProperty] = isShown;
        return element;
    }
}
