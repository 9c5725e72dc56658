/*
 * Builds the picker with which a logo is tried out on the photo: a scrolling list that starts with
 * a tile for no logo, and a bar to confirm or discard the choice. Each layout calls it once for
 * its own copy, and both copies work on the same selection in the photo's view model.
 */
using Kelvo.Main.Studio.Stage.Logo.View;

namespace Kelvo.Main.View.Studio.Stage;

// The picker of logos, which takes the menu's place.
public sealed partial class PhotoPreviewTransform
{
    private const float BarThickness = 15;

    private Element LogoPicker(bool isWide)
    {
        var cross = new Element { X = Fill(), Y = Fill(), Children = { new Icon(Glyphs.Clear, 11, OrvaneBlue) } };
        // The NoLogo tile passes null as its applied state, so it never gets a rim, even while no
        // logo is selected.
        var list = Scrolling(
            isVertical: isWide, Stack(isVertical: isWide, isWide ? new(Top: 5, Bottom: 5) : new Padding(Left: 5, Right: 5)),
            new Element { Name = "NoLogo", Children = { PhotoTiles.Of(Blue10, null, () => Stage.Photo.ClearLogo(), cross) } },
            new Element
            {
                ItemTemplate = DataTemplate.Of<LogoTransform>(),
                [ItemsSourceProperty] = Bind(main => main.Studio.Stage.Photo.Logos),
                Children = { Stack(isVertical: isWide) },
            });
        // Leaves 15 free for the bar, at the right in a wide layout and at the bottom in a tall
        // one.
        list.LayAlong(isVertical: isWide, along: Fill(), across: isWide ? Fill(4, -BarThickness) : Fill(BarThickness, -4));

        var bar = new ConfirmationBarTransform(
            isColumn: isWide, BarThickness, glyphSize: 7,
            Bind(main => main.Messages.Main.View.Studio.Stage.PhotoPreviewTransform.AddMark),
            () => Stage.Photo.ConfirmLogoSelection(), () => Stage.Photo.DiscardLogoSelection());
        var end = isWide ? 1 : 0;
        bar.LayAlong(isVertical: isWide, along: Fill(), across: Fixed(BarThickness, anchor: end, pivot: end));
        return new Element
        {
            Name = "LogoPicker", X = Fill(), Y = Fill(),
            [IsActiveProperty] = Bind(main => main.Studio.Stage.Photo.IsSelectingLogo),
            Children = { list, bar },
        };
    }
}
