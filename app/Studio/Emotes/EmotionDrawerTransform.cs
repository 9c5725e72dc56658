/*
 * Stacks a bar of two tabs above two lists of the same items, a row and a grid. Both lists are
 * built once, and the shape of the safe area decides which is active, so turning the window
 * rebuilds nothing here. The tabs are bound to the stage's Emotions, which also supplies the
 * items; nothing here ties one toggle to the other.
 */
using Kelvo.Main.Studio.Emotion.View;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The tiles of the emotes or of the poses: in one row in a tall window, and in two columns in a wide one.</summary>
public sealed class EmotionDrawerTransform : ColumnDrawerTransform
{
    /// <summary>
    /// The bar is at least 28 high, which leaves 7 above and below a tab of 14, the same as the
    /// margin.
    /// </summary>
    private const float Margin = 7, TabHeight = 14;

    private static readonly Vector2 TileSize = new(33, 43);
    /// <summary>
    /// Shared by both lists, so that they show the same tiles whichever is active.
    /// </summary>
    private static readonly Binding Items = OfStage(stage => stage.Emotions.Items);

    public EmotionDrawerTransform() => Hold(new VerticalLayoutGroup { ExpandsHeight = false }, TabBar(), Row(), Columns());

    private static Element Row()
    {
        // The row's layout controls neither width nor height, so each tile must bring its own
        // size. The flexible height lets the row take what the tab bar leaves.
        var row = ScrollLists.Row(
            Items, new DataTemplate(() => new EmotionTransform { X = Fixed(TileSize.X), Y = Fixed(TileSize.Y) }),
            new() { Padding = new(Left: Margin, Right: Margin), ControlsWidth = false, ControlsHeight = false },
            new() { FlexibleHeight = 1 });
        row[IsActiveProperty] = Bind<MainViewModel>(main => main.SafeAreaIsTall);
        return row;
    }

    private static Element Columns()
    {
        // The cells set the size of the tiles, so the template gives none. The number of columns
        // is not set here and is the group's default.
        var grid = new GridLayoutGroup
        {
            CellSize = TileSize, Constraint = GridConstraint.FixedColumns, ChildAlignment = Alignment.UpperCenter,
        };
        var columns = ScrollLists.Column(Items, DataTemplate.Of<EmotionTransform>(), grid);
        columns[IsActiveProperty] = Bind<MainViewModel>(main => main.SafeAreaIsWide);
        return columns;
    }

    /// <summary>Where the words are long, the room around them gives way, so that both tabs are always seen whole.</summary>
    private static Element TabBar() => new()
    {
        Children =
        {
            new LayoutElement { MinHeight = 28, FlexibleHeight = 0 },
            new HorizontalLayoutGroup
            {
                ChildAlignment = Alignment.MiddleLeft, Padding = new(Left: Margin, Right: 4),
                ExpandsWidth = false, ExpandsHeight = false,
            },
            Tab(
                "Emotions", OfStage(stage => stage.Emotions.IsEmoteSelected),
                Words(texts => texts.EmotionDrawerTransform.Emotion)),
            Tab("Poses", OfStage(stage => stage.Emotions.IsPoseSelected), Words(texts => texts.EmotionDrawerTransform.Pose)),
        },
    };

    /// <summary>
    /// The pill is handed to the toggle as its Mark, and its radius of half the height, 7, makes
    /// the ends round. The words stand between two gaps in a group that does not shrink.
    /// </summary>
    private static Element Tab(string name, Binding isSelected, Binding caption)
    {
        var toggle = new Toggle { [Toggle.IsOnProperty] = isSelected };
        var words = new Label(caption, 5, new Color32(50, 50, 50), Fonts.Bold) { Alignment = Alignment.MiddleCenter };
        return new Element
        {
            Name = name,
            Children =
            {
                new LayoutElement { PreferredHeight = TabHeight, FlexibleWidth = 0, FlexibleHeight = 0 },
                new HorizontalLayoutGroup { ExpandsWidth = false },
                new CornerRadius
                {
                    Radius = TabHeight / 2, Color = Gray10, [CornerRadius.BodyProperty] = Bind(toggle, node => node.Mark),
                },
                PointerShade.Over(toggle, TabHeight / 2),
                Gap(),
                new Element
                {
                    Children =
                    {
                        new UnshrinkableHorizontalOrVerticalLayoutGroup { ExpandsWidth = false },
                        new Element { Children = { words } },
                    },
                },
                Gap(),
            },
        };

        // It has a preferred width but no minimum, so in a narrow bar it can shrink from 7 while
        // the words keep their width.
        static Element Gap() => new() { Children = { new LayoutElement { PreferredWidth = Margin } } };
    }
}
