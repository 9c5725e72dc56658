/*
 * Builds the column of controls over the stage and the two action bars laid over it. ModeIsNormal
 * and ModeIsPhoto decide which bar shows, and the buttons change Stage.Mode or open a drawer, so
 * the bars switch by way of the view model and not by direct calls. The shutter leads from taking
 * a photo to its preview.
 */
using Kelvo.Util;
using static Kelvo.Main.View.Studio.Stage.StageButtons;
using static Kelvo.Main.View.Studio.Stage.StageParts;
using StageMode = Kelvo.Main.Studio.Stage.Mode;

namespace Kelvo.Main.View.Studio.Stage;

// The block of controls, and in it the buttons for posing and taking photos.
public sealed partial class StageTransform
{
    /// <summary>What the buttons along the four edges leave free.</summary>
    private readonly Element freeMiddle = new()
    {
        X = Fill(StageButtons.Size, -StageButtons.Size), Y = Fill(MovementControlsTransform.Height, -StageButtons.Size),
        Children = { new LayoutElement { IgnoreLayout = true } },
    };

    /// <summary>
    /// The top row, chat button and movement controls share the column, and the two tall spacers
    /// spread them over its height. The action bars and freeMiddle opt out of the layout and
    /// stretch over the same area, so showing or hiding a bar does not move the column.
    /// </summary>
    private Element Controls() => new()
    {
        Name = "Controls",
        Children =
        {
            new VerticalLayoutGroup { ExpandsWidth = false, ExpandsHeight = false },
            TopRow(),
            Spacers.Tall(),
            ChatButton(),
            Spacers.Tall(),
            new MovementControlsTransform(),
            While(stage => stage.ModeIsPhoto, PhotoActions()),
            While(stage => stage.ModeIsNormal, NormalActions()),
            freeMiddle,
        },
    };

    /// <summary>
    /// This bar runs vertically when the safe area is wide, whereas the photo bar runs vertically
    /// when it is tall.
    /// </summary>
    private Element NormalActions() => ActionBar(
        Bind(main => main.SafeAreaIsWide), new Padding(Top: 18, Bottom: 18),
        IconButton("Photo", art => art.MenuCamera, () => Stage.Mode = StageMode.PhotoNormal), PoseButton());

    private Element PhotoActions() => ActionBar(
        Bind(main => main.SafeAreaIsTall), new Padding(Left: 4, Right: 4, Top: 7, Bottom: 7),
        PoseButton(), Shutter(), FilterButton());

    /// <summary>
    /// Both bars take their alignment from the stage's ActionsAlignment, so only direction, padding
    /// and buttons differ between them. The buttons are laid out in the order in which they are
    /// passed.
    /// </summary>
    private static Element ActionBar(Binding isVertical, Padding padding, params MarkupNode[] buttons) => new()
    {
        X = Fill(), Y = Fill(),
        Children =
        {
            new LayoutElement { IgnoreLayout = true },
            new HorizontalOrVerticalLayoutGroup
            {
                Padding = padding, ExpandsWidth = false, ExpandsHeight = false,
                [HorizontalOrVerticalLayoutGroup.IsVerticalProperty] = isVertical,
                [HorizontalOrVerticalLayoutGroup.ChildAlignmentProperty] = OfStage(stage => stage.ActionsAlignment),
            },
            buttons,
        },
    };

    private Element PoseButton() => IconButton("Pose", art => art.MenuPose, () => OpenAlone(emotionDrawer));

    private Element Shutter()
    {
        var button = new Button
        {
            OnClick = { OnClickShutterButton }, Colors = new() { Highlighted = Gray30, Selected = Gray30, Pressed = Gray40 },
        };
        var face = ImageOf(art => art.PhotoShutter);
        // Makes the shutter's picture the graphic that the button tints; without it the colours
        // set above would not show on the picture.
        face[Image.BodyProperty] = Bind(button, node => node.TargetGraphic);
        return new Square(32, button, face).Named("Shutter");
    }

    private Element FilterButton()
    {
        // One value serves as both anchor and pivot, which keeps the button inside the bar: 0 puts
        // its left edge on the bar's left edge, and 1 puts its right edge on the right one.
        var corner = OfStage(stage => stage.Photo.FilterOpenButtonAnchorX);
        return new Element
        {
            X = new FixedLayout { Size = 18, [FixedLayout.AnchorProperty] = corner, [FixedLayout.PivotProperty] = corner },
            Y = Fixed(18, anchor: 0, pivot: 0),
            Children =
            {
                new LayoutElement { IgnoreLayout = true },
                IconButton("Filters", new Square(9, ImageOf(art => art.PhotoFilterOpen)), OnClickFilterOpenButton, size: 18),
            },
        };
    }

    private void OnClickShutterButton()
    {
        // When Capture returns false the mode stays as it is and no event is logged, so the
        // preview opens only after a capture that succeeded.
        if (!Stage.Photo.Capture())
            return;

        Stage.Mode = StageMode.PhotoPreview;
        AnalyticsUtil.LogShootPhotoEvent();
    }

    private void OnClickFilterOpenButton()
    {
        // The drawer is opened first, and then the filter thumbnails are refreshed, on every click
        // and not just the first.
        OpenAlone(photoDrawer);
        Stage.Photo.UpdateFilterThumbnails();
    }
}
