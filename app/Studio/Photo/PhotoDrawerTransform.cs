/*
 * Builds the whole drawer once, in the constructor, and leaves it to bindings on MainViewModel to
 * show the right part. The stage's mode chooses between the filters and the parameters with their
 * bar, and within the latter a selected parameter replaces the list with the slider. Clicks call
 * the photo's view model or set the mode, and the bindings then bring the change back to the
 * screen. The view itself keeps no state.
 */
using Kelvo.Main.Studio.Stage;
using Kelvo.Main.Studio.Stage.Filter.View;
using Kelvo.Main.Studio.Stage.PostProcessParameter.View;
using Kelvo.Studio.UI.Drawer.View;
using StageMode = Kelvo.Main.Studio.Stage.Mode;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>
/// The drawer of photo mode: the aspect and the filters, or the parameters and their slider. Its lists are rows in a tall
/// safe area and columns in a wide one.
/// </summary>
public sealed class PhotoDrawerTransform : DrawerTransform
{
    private static readonly Binding IsTall = Bind<MainViewModel>(main => main.SafeAreaIsTall);
    private static readonly Binding IsWide = Bind<MainViewModel>(main => main.SafeAreaIsWide);
    private static readonly Binding IsChoosing = Bind<MainViewModel>(main => main.Studio.Stage.ModeIsPhotoNormal);
    private static readonly Binding IsCustomizing = Bind<MainViewModel>(main => main.Studio.Stage.ModeIsPhotoFilterCustomization);

    public PhotoDrawerTransform()
    {
        this[ActiveCloserProperty] = IsChoosing;
        Content.Children.Add(new Image { Color = GrayWhite });
        // The outer stack runs crosswise to the lists. In a tall area it is vertical, so the bar
        // comes under a list that is a row; in a wide one it is horizontal, so the bar stands
        // beside a column.
        Content.Children.Add(new Element
        {
            [FrameProperty] = Bind(this, drawer => drawer.InnerSafeArea),
            Children = { Stack(IsTall), ListArea(), SliderPanel(), CustomizationBar() },
        });
    }

    /// <summary>
    /// Looked up at each use, and used only by click handlers, so the constructor can run before
    /// there is a context.
    /// </summary>
    private StageViewModel Stage => ContextAs<MainViewModel>().Studio.Stage;

    /// <summary>
    /// Expansion is off, so spare room goes to the children that ask for it with a flexible
    /// LayoutElement, as the list and the slider do.
    /// </summary>
    private static HorizontalOrVerticalLayoutGroup Stack(Binding isVertical) => new()
    {
        ExpandsWidth = false, ExpandsHeight = false, [HorizontalOrVerticalLayoutGroup.IsVerticalProperty] = isVertical,
    };

    private static Element ListOf<TItem>(Binding items) where TItem : Element, new() =>
        new() { ItemTemplate = DataTemplate.Of<TItem>(), [ItemsSourceProperty] = items, Children = { Stack(IsWide) } };

    /// <summary>
    /// Takes the list's place: the two are bound to opposite properties and have the same flexible
    /// size, so whichever is shown fills the same room.
    /// </summary>
    private static Element SliderPanel() => new()
    {
        Name = "Slider",
        [IsActiveProperty] = Bind<MainViewModel>(main => main.Studio.Stage.Photo.IsConfiguringPostProcessParameter),
        Children =
        {
            new LayoutElement { FlexibleWidth = 1, FlexibleHeight = 1 },
            new Element { X = Fill(9, -9), Y = Fill(9, -9), Children = { Slider() } },
        },
    };

    /// <summary>
    /// The ! only satisfies the compiler. StepBack sets the selection to null, so these paths can
    /// meet a null on their way.
    /// </summary>
    private static ParameterSliderTransform Slider() => new()
    {
        [ParameterSliderTransform.VerticalProperty] = Bind<MainViewModel>(main => main.Studio.Stage.Photo.DrawerSliderIsVertical),
        [ParameterSliderTransform.ValueProperty] =
            Bind<MainViewModel>(main => main.Studio.Stage.Photo.SelectedPostProcessParameter!.Parameter),
        [ParameterSliderTransform.BidirectionalProperty] =
            Bind<MainViewModel>(main => main.Studio.Stage.Photo.SelectedPostProcessParameter!.Bidirectional),
    };

    private Element ListArea()
    {
        // Used at two ends: the scrolled element's body goes into DrawerContent, and the scroll
        // rect takes its content from there. The view model needs it as well, to move the list
        // back to its start when the window changes size.
        var content = Bind<MainViewModel>(main => main.Studio.Stage.Photo.DrawerContent);
        var parameters =
            ListOf<PostProcessParameterTransform>(Bind<MainViewModel>(main => main.Studio.Stage.Photo.PostProcessParameters));
        parameters.Name = "Parameters";
        // The parameters and the filters lie in the same scrolled element, each shown in its own
        // mode, so one scroll rect serves both.
        parameters[IsActiveProperty] = IsCustomizing;
        // The content is pinned by its upper left corner, with anchor and pivot at x 0 and y 1,
        // and takes its size from the fitter. It therefore grows to the right as a row and
        // downwards as a column, which are the directions that the scroll rect is bound to allow.
        return new Element
        {
            Name = "List",
            [IsActiveProperty] = Bind<MainViewModel>(main => main.Studio.Stage.Photo.IsNotConfiguringPostProcessParameter),
            Children =
            {
                new LayoutElement { FlexibleWidth = 1, FlexibleHeight = 1 },
                new ScrollRect
                {
                    [ScrollRect.ContentProperty] = content,
                    [ScrollRect.HorizontalProperty] = IsTall, [ScrollRect.VerticalProperty] = IsWide,
                },
                new Image { Color = Color.Clear },
                new Element
                {
                    X = Fixed(0, anchor: 0, pivot: 0), Y = Fixed(0, anchor: 1, pivot: 1), [BodyProperty] = content,
                    Children =
                    {
                        new ContentSizeFitter { Horizontal = ContentFit.Preferred, Vertical = ContentFit.Preferred },
                        new VerticalLayoutGroup { Padding = new(Left: 4, Right: 4, Top: 4, Bottom: 4) },
                        FilterPage(),
                        parameters,
                    },
                },
            },
        };
    }

    /// <summary>
    /// The buttons are siblings of the filter list in one stack, so they scroll away with it. The
    /// empty element after the aspect button is a gap, and it is square so that it works in a row
    /// as well as in a column.
    /// </summary>
    private Element FilterPage() => new()
    {
        Name = "Filters", [IsActiveProperty] = IsChoosing,
        Children =
        {
            Stack(IsWide),
            new SquareButton(
                Glyphs.FrameSize, Gray60,
                new Label(Bind<MainViewModel>(main => main.Studio.Stage.Photo.AspectParameterLabel), 4, Gray60))
            {
                // Goes round the five presets: after the last, (4 + 1) % 5 gives 0, which is Full
                // again. The label is bound and follows by itself.
                Name = "Aspect", OnClick = { () => Stage.Photo.NextAspectParameter() },
            },
            new Element { Children = { new LayoutElement { PreferredWidth = 7, PreferredHeight = 7 } } },
            new SquareButton(Glyphs.Close, Gray60, new Label("No Filter", 4, Gray60))
            {
                Name = "NoFilter", OnClick = { () => Stage.Photo.ClearFilter() },
            },
            new SquareButton(Glyphs.Options, OrvaneBlue, new Label("Custom", 4, Gray60))
            {
                Name = "Custom", OnClick = { () => Stage.Mode = StageMode.PhotoFilterCustomization },
            },
            ListOf<FilterTransform>(Bind<MainViewModel>(main => main.Studio.Stage.Photo.Filters)),
        },
    };

    /// <summary>
    /// A bar gets its direction as a constructor argument and not as a binding, so both forms are
    /// built and the shape of the safe area shows one of them.
    /// </summary>
    private Element CustomizationBar()
    {
        var caption = Bind<MainViewModel>(main => main.Studio.Stage.Photo.DrawerCaptionContent);
        return new Element
        {
            Name = "Bar", [IsActiveProperty] = IsCustomizing,
            Children = { Stack(IsTall), Bar(isColumn: true, IsWide), Bar(isColumn: false, IsTall) },
        };

        // The first action accepts and the second cancels: StepBack leaves the parameter as the
        // user set it, while Discard takes the change back first.
        ConfirmationBarTransform Bar(bool isColumn, Binding isShown) =>
            new(isColumn, thickness: 19, glyphSize: 11, caption, StepBack, Discard) { [IsActiveProperty] = isShown };
    }

    private void Discard()
    {
        // Must come before StepBack, which clears the selection that the revert works on.
        Stage.Photo.RevertSelectedPostProcessParameterChange();
        StepBack();
    }

    /// <summary>From the slider to the parameters, and from those to the filters.</summary>
    private void StepBack()
    {
        // Goes back one level per call. From the slider only the selection is dropped and the mode
        // stays, so it takes a second call to reach the filters.
        if (Stage.Photo.IsConfiguringPostProcessParameter)
            Stage.Photo.SelectedPostProcessParameter = null;
        else
            Stage.Mode = StageMode.PhotoNormal;
    }

    /// <summary>A grey button of a tile's size, with a glyph over its label.</summary>
    private sealed class SquareButton : AnimatedButtonTransform
    {
        public SquareButton(string glyph, Color glyphColor, Label label)
        {
            this[RuntimeAnimatorControllerProperty] =
                Bind<ViewModel>(model => model.Resources.DefaultButtonRuntimeAnimatorController);
            // Overrides the alignment that the caller gave. The text sits at the bottom, in the
            // room that the glyph's element leaves free below it.
            label.Alignment = Alignment.LowerCenter;
            // The inner corners follow the outer ones, as 6 less the inset of 2 is 4. The
            // foreground is 33 - 2 - 2 = 29 high, and less 10 below and 4 above that leaves 15 for
            // the glyph of 11.
            Build(
                new LayoutElement { PreferredWidth = PhotoTiles.Side, PreferredHeight = PhotoTiles.Side },
                new CornerRadius { Radius = 6 },
                new Element
                {
                    Name = "Foreground", X = Fill(2, -2), Y = Fill(2, -2),
                    Children =
                    {
                        new CornerRadius { Radius = 4 },
                        new Element { X = Fill(), Y = Fill(10, -4), Children = { new Icon(glyph, 11, glyphColor) } },
                        new Element { X = Fill(), Y = Fill(1, -1), Children = { label } },
                    },
                });
        }
    }
}
