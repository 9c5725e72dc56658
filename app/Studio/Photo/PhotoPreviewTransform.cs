/*
 * Builds a wide and a tall layout in full, and binds each to the shape of the safe area. Each
 * holds the captured photo and a panel, in which the menu and the logo picker take turns as the
 * photo's view model says. Menu clicks go to that view model to mark, save or share the photo, or
 * to the stage to close it or open the upload form. A cover over both layouts is bound to the
 * saving state.
 */
using Kelvo.Main.Studio.Stage;
using StageMode = Kelvo.Main.Studio.Stage.Mode;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>
/// Shows the photo that was just taken, and what can be done with it. The menu lies beside it in a wide safe area, and under
/// it in a tall one.
/// </summary>
public sealed partial class PhotoPreviewTransform : Page<MainViewModel>
{
    /// <summary>
    /// Both the panel's size and the photo's inset use this, so that the two meet without
    /// overlapping.
    /// </summary>
    private const float PanelThickness = 53;

    public PhotoPreviewTransform()
    {
        Name = "PhotoPreview";
        X = Fill();
        Y = Fill();
        // Later children lie over earlier ones, so the backdrop comes first and the loading cover
        // last.
        Build(
            new Image { Color = Gray90 },
            Layout(isWide: true, WideMenu()),
            Layout(isWide: false, TallMenu()),
            new LoadingCoverTransform(Bind(main => main.Studio.Stage.Photo.IsSaving), new WhiteFade20()));
    }

    /// <summary>
    /// Read only inside click handlers, so the page can be built before it has a model.
    /// </summary>
    private StageViewModel Stage => Model.Studio.Stage;

    /// <summary>A list that scrolls within its parent: down a wide layout's panel, or along a tall one's.</summary>
    private static Element Scrolling(bool isVertical, HorizontalOrVerticalLayoutGroup group, params Element[] items)
    {
        var scroll = new ScrollRect { Horizontal = !isVertical, Vertical = isVertical };
        // Only the scrolling direction is fitted to the items. Across it the content fills its
        // parent, and a fitted size would compete with that.
        var fitter = isVertical
            ? new ContentSizeFitter { Vertical = ContentFit.Preferred }
            : new ContentSizeFitter { Horizontal = ContentFit.Preferred };
        var content = new Element { [BodyProperty] = Bind(scroll, node => node.Content), Children = { group, fitter, items } };
        // A column starts at the top, which is 1 because y grows upwards, and a row at the left,
        // which is 0. With anchor and pivot both there, the content grows away from its start, and
        // the length of 0 gives way to the fitter's.
        var start = isVertical ? 1 : 0;
        content.LayAlong(isVertical, along: Fixed(0, anchor: start, pivot: start), across: Fill());
        return new Element
        {
            X = Fill(), Y = Fill(), Children = { scroll, new RectMask(), new Image { Color = Color.Clear }, content },
        };
    }

    private static HorizontalOrVerticalLayoutGroup Stack(bool isVertical, Padding padding = default, float spacing = 0) => new()
    {
        IsVertical = isVertical, Padding = padding, Spacing = spacing, ChildAlignment = Alignment.MiddleCenter,
        ExpandsWidth = false, ExpandsHeight = false,
    };

    private Element Layout(bool isWide, Element menu)
    {
        menu.Name = "Menu";
        // The opposite of the picker's binding, so the panel shows either the menu or the picker.
        menu[IsActiveProperty] = Bind(main => main.Studio.Stage.Photo.IsNotSelectingLogo);

        // The panel's ground runs on to the window's edges, wherever the safe area ends.
        const float overhang = 2000;
        // Overhangs on three sides and stops at the edge that faces the photo: the left one in a
        // wide layout, the upper one in a tall one. Otherwise it would cover the photo.
        var ground = new Element
        {
            X = Fill(isWide ? 0 : -overhang, overhang), Y = Fill(-overhang, isWide ? overhang : 0),
            Children = { new Image { Color = GrayWhite } },
        };
        var panel = new Element { Children = { ground, menu, LogoPicker(isWide) } };
        var end = isWide ? 1 : 0;
        panel.LayAlong(isVertical: isWide, along: Fill(), across: Fixed(PanelThickness, anchor: end, pivot: end));
        return new Element
        {
            Name = isWide ? "Wide" : "Tall", [FrameProperty] = Bind(main => main.SafeArea),
            [IsActiveProperty] = isWide ? Bind(main => main.SafeAreaIsWide) : Bind(main => main.SafeAreaIsTall),
            Children =
            {
                new Element
                {
                    // Ends the photo's area where the panel begins. In a wide safe area of 200,
                    // the photo gets 200 - 53 = 147, less its margin.
                    X = Fill(0, isWide ? -PanelThickness : 0), Y = Fill(isWide ? 0 : PanelThickness),
                    Children = { new CapturedPhotoTransform(margin: 4) },
                },
                panel,
            },
        };
    }

    /// <summary>
    /// The close button is the first item of the column and scrolls with the others, unlike the one
    /// in the tall menu.
    /// </summary>
    private Element WideMenu() => Scrolling(
        isVertical: true, Stack(isVertical: true, new Padding(Top: 3, Bottom: 7), spacing: 3),
        [
            IconButtons.Plain("Close", Glyphs.Close, () => Stage.ClosePhoto()),
            .. MenuItems(Bind(main => main.Messages.Main.View.Studio.Stage.PhotoPreviewTransform.UploadKelvoHubWide)),
        ]);

    private Element TallMenu()
    {
        // Placed by hand, because it is no part of the row, whose left padding of 11 applies to
        // the items alone. It is added after the row and so lies over it.
        var close = IconButtons.Plain("Close", Glyphs.Close, () => Stage.ClosePhoto());
        close.X = Fixed(21, anchor: 0, position: 14);
        close.Y = Fixed(21, anchor: 0.58f);
        var row = Stack(isVertical: false, new Padding(Left: 11, Top: 10), spacing: 3);
        row.ChildAlignment = Alignment.UpperCenter;
        var items = MenuItems(Bind(main => main.Messages.Main.View.Studio.Stage.PhotoPreviewTransform.UploadKelvoHubTall));
        return new Element
        {
            X = Fill(), Y = Fill(), Children = { new Element { X = Fill(), Y = Fill(), Children = { row, items } }, close },
        };
    }

    /// <summary>
    /// Creates new elements at each call, as each layout needs its own set; only the upload label
    /// differs between them. Save passes ClosePhoto on as a callback instead of calling it, so a
    /// failed save leaves the preview open.
    /// </summary>
    private Element[] MenuItems(Binding uploadLabel) =>
    [
        MenuItem("Mark", Glyphs.Emoji, Bind(main => main.Messages.Main.View.Studio.Stage.PhotoPreviewTransform.Mark),
            () => Stage.Photo.OpenLogoSelection()),
        MenuItem("Save", Glyphs.Download, Bind(main => main.Messages.Main.View.Studio.Stage.PhotoPreviewTransform.Save),
            () => Stage.Photo.DownloadTexture(onSaved: Stage.ClosePhoto)),
        MenuItem("Upload", Glyphs.KelvoHub, uploadLabel, OpenUploadForm),
        MenuItem("Share", Glyphs.Share, Bind(main => main.Messages.Main.View.Studio.Stage.PhotoPreviewTransform.Share),
            () => Stage.Photo.ShareTexture()),
    ];

    private static Element MenuItem(string name, string glyph, Binding text, Action onClick)
    {
        var button = new ActionButtonTransform
        {
            Name = name, OnClick = { onClick },
            [AnimatedButtonTransform.RuntimeAnimatorControllerProperty] =
                Bind(main => main.Resources.DefaultButtonRuntimeAnimatorController),
            Children = { new Element { X = Fill(), Y = Fill(), Children = { new Icon(glyph, 11, Gray60) } } },
        };
        // Without wrapping, a long translation stays on one line.
        var label = new Label(text, 4, GrayBlack) { Alignment = Alignment.MiddleCenter, Wraps = false };
        return new Element { Children = { Stack(isVertical: true), button, new Element { Children = { label } } } };
    }

    private void OpenUploadForm()
    {
        // Prepares the form before the mode shows it. Taking a photo does this too, but the form
        // can be opened more than once for the same photo.
        Stage.KelvoHubUpload.InitEventsAndAgeLimits();
        Stage.Mode = StageMode.PhotoUploadKelvoHub;
    }
}
