/*
 * Builds Home as layers over the whole window: a gesture area, the panel of buttons, the studio
 * hint and two loading covers. Drag, pan and pinch go to the camera and a tap triggers the home
 * animation, while the buttons open an overlay, push a mode or start an editor through the main
 * model. The hint and the covers follow bindings, so no code here shows or hides them. The studio
 * button and the hint both end in OnClickStudio.
 */
namespace Kelvo.Main.View;

/// <summary>The buttons around the character that lead everywhere else, and the gestures that move the camera.</summary>
public sealed class HomeTransform : Page<MainViewModel>
{
    public HomeTransform()
    {
        X = Fill();
        Y = Fill();
        // Later children lie over earlier ones, so the clear gesture image gets only what the
        // buttons leave, and the covers lie over the hint as well.
        Build(
            new Element
            {
                Name = "Gestures", X = Fill(), Y = Fill(),
                Children =
                {
                    new Image { Color = Color.Clear },
                    new TransformGestureNode
                    {
                        OnSetDelta = { delta => Model.Camera.HandleDelta(delta) },
                        OnSetPan = { delta => Model.Camera.HandlePan(delta) },
                        OnSetPinch = { pinch => Model.Camera.HandlePinch(pinch) },
                        OnTap = { _ => Model.TriggerHomeTapAnimation() },
                    },
                },
            },
            Panel(
                Row(DrawerButton(), Spacers.Wide(), NewsButton()),
                Spacers.Tall(),
                IconButtons.Round("Share", Glyphs.Share, () => Model.ActiveOverlay = Overlay.Share),
                Row(
                    IconButtons.Round("Characters", Glyphs.ImageReplace, () => Model.PushMode(Mode.CharacterSelection)),
                    Spacers.Wide(),
                    IconButtons.Round("ModelEditor", Glyphs.Body, () => Model.EditSelectedModel()),
                    IconButtons.Round("ClothingEditor", Glyphs.Fashion, () => Model.EditSelectedClothing()),
                    Spacers.Wide(),
                    IconButtons.Primary("Studio", Glyphs.Camera, OnClickStudio))),
            new StudioActionButtonTutorialTransform
            {
                [IsActiveProperty] = Bind(main => main.HomeStudioActionButtonTutorial.IsActiveOverlay),
                OnClickActionButton = { OnClickStudio },
            },
            new LoadingCoverTransform(Bind(main => main.Studio.IsLoadingWorlds), new WhiteFade60()),
            new LoadingCoverTransform(Bind(main => main.Studio.IsDownloadingScene), new WhiteFade60()));
    }

    /// <summary>A column over the safe area. The hint uses it too, so that its button lies on the studio button.</summary>
    internal static Element Panel(params MarkupNode[] rows) => new()
    {
        [FrameProperty] = Bind(main => main.SafeArea),
        Children =
        {
            new VerticalLayoutGroup
            {
                // Right alignment and the padding of 5 put the end of the last row in the lower
                // right corner once a tall spacer has taken the free height. The hint's single
                // button lands there too.
                Padding = new(5, 5, 5, 5), ChildAlignment = Alignment.UpperRight, ExpandsWidth = false, ExpandsHeight = false,
            },
            rows,
        },
    };

    private static Element Row(params MarkupNode[] cells) =>
        new() { Children = { new HorizontalLayoutGroup { ExpandsWidth = false, ExpandsHeight = false }, cells } };

    /// <summary>
    /// Strokes at 2, 0 and -2, each 1 high, leave gaps of 1 between them. The radius of 12.5 is
    /// half the side of 25, which makes the shade a circle.
    /// </summary>
    private Element DrawerButton() => new()
    {
        Name = "OpenDrawer",
        Children =
        {
            new LayoutElement { PreferredWidth = 25, PreferredHeight = 25 },
            Stroke(2),
            Stroke(0),
            Stroke(-2),
            PointerShade.Over(new Button { OnClick = { () => Model.ActiveOverlay = Overlay.Drawer } }, 12.5f),
        },
    };

    private static Element Stroke(float y) =>
        new() { X = Fixed(7), Y = Fixed(1, position: y), Children = { new CornerRadius { Color = Gray60, Radius = 0.5f } } };

    private Element NewsButton()
    {
        var button = IconButtons.Plain("News", Glyphs.Announcement, () => Model.PushMode(Mode.Announcement), size: 25);
        // The badge hangs from the top right corner, 5 in from both edges, so on a side of 25 it
        // spans 14 to 20. The dot of 4 inside the disc of 6 leaves a rim of 1.
        button.Children.Add(new Element
        {
            Name = "Badge", [IsActiveProperty] = Bind(main => main.Announcement.HasNewAnnouncement),
            X = Fixed(6, anchor: 1, position: -5, pivot: 1), Y = Fixed(6, anchor: 1, position: -5, pivot: 1),
            Children =
            {
                new CornerRadius { Color = Gray10, Radius = 3 },
                new Square(4, new CornerRadius { Color = Assertive, Radius = 2 }),
            },
        });
        return button;
    }

    private void OnClickStudio() => Model.EnterStudioSelection();
}
