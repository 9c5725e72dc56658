/*
 * Drives the drawer of filters and sliders in photo mode, partly by clicks, drags and the wheel,
 * and partly through the view model. Start opens photo mode in a window of the given size; the
 * tests then compare the drawer's visible parts, the slider values and the pixels of the rig. The
 * last test hooks into the drawing of filter tiles to make one of them fail.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Main.Studio.Stage.PostProcessParameter;

namespace Kelvo.Tests;

public sealed class PhotoDrawerTests : PhotoTest
{
    /// <summary>
    /// ExpectShown filters this list by what is found in the window, so expected parts must be
    /// named in this order, and any part left out is thereby checked to be hidden.
    /// </summary>
    private static readonly string[] Parts = ["Aspect", "Parameters", "Slider", "Bar"];

    private PostProcessParameterViewModel Brightness => Photo.PostProcessParameters[0];

    [Theory]
    [InlineData(760, 680, "en")]
    [InlineData(380, 680, "ja")]
    public void A_slider_is_kept_by_the_tick_and_taken_back_by_the_cross(int width, int height, string language)
    {
        Start(width, height, language);
        App.Click("Controls/Filters");
        ExpectShown("filters", "Aspect");

        App.Click("Custom");
        ExpectShown("parameters", "Parameters", "Bar");
        Assert.Contains("Custom Filter", App.Texts);

        App.Click(Brightness.Label);
        var kept = DragKnob();
        ExpectShown("slider", "Slider", "Bar");
        Assert.Contains(Brightness.Label, App.Texts);
        // The slider rests at 0.5, so a drag to the right has to end somewhat above it.
        Assert.InRange(kept, 0.53f, 0.7f);

        App.Click("Bar/Confirm");
        Assert.Equal((kept, 1), (Brightness.Parameter, App.FindAll("Parameters/Dot").Count));

        // The second drag starts from the kept value. The first cross takes that drag back and the
        // second closes the list of parameters; neither may lose the kept value or leave photo
        // mode.
        App.Click(Brightness.Label);
        Assert.True(DragKnob() > kept);
        App.Click("Bar/Discard");
        App.Click("Bar/Discard");
        Assert.Equal(kept, Brightness.Parameter, 1e-5f);
        Assert.True(Stage.ModeIsPhotoNormal);

        float DragKnob()
        {
            // The knob is looked up for each drag, as it moves with the value.
            var knob = App.Find("Slider/Knob").WorldArea.Center;
            Host.Drag(knob, knob + new Vector2(40));
            return Brightness.Parameter;
        }

        void ExpectShown(string picture, params string[] parts)
        {
            App.Keep($"photo/drawer-{picture}-{language}");
            Assert.Equal(parts, Parts.Where(part => App.TryFind($"Controller/{part}") is not null));
        }
    }

    [Fact]
    public void The_wheel_reaches_the_last_filter_and_only_the_applied_one_has_a_rim()
    {
        Start(380, 680);
        App.Click("Controls/Filters");
        App.Click(Photo.Filters[1].Name);
        App.Click("NoFilter");
        Assert.Empty(App.FindAll("Controller/Applied"));

        // Wheel turns act on what lies under the pointer, so the turn is aimed at a tile in the
        // strip.
        Host.Do(new WheelTurned(new Vector2(0, -100), App.Find("Custom").WorldArea.Center));
        App.Settle();
        App.Click(Photo.Filters[^1].Name);
        // The only rim in the whole drawer must be the one inside the tile just clicked, which
        // excludes a rim left on the first filter.
        Assert.Equal(App.FindAll($"{Photo.Filters[^1].Name}/Applied"), [App.FindAll("Controller/Applied").Single()]);
    }

    [Fact]
    public void Every_parameter_changes_the_picture_and_is_undone_by_no_filter()
    {
        Start();
        // Fine stripes at a distance of 0.4 with the focus at 5 give the depth of field something
        // to blur; an even picture would look the same sharp or blurred.
        Rig.Show(Pattern(64, 1, (x, _) => x % 2 == 0 ? new(0, 0, 0) : new(255, 255, 255)), distance: 0.4f, right: 0.3f);
        Rig.Focus.FocusPoint = new Vector3(0, 0, 5);
        var plain = Rig.Draw();

        Assert.Equal(11, Photo.PostProcessParameters.Length);
        foreach (var parameter in Photo.PostProcessParameters)
        {
            parameter.Parameter = 0.9f;
            Assert.True(Gallery.Difference(plain, Rig.Draw()) > 0.02f, parameter.Label);
            Photo.ClearFilter();
            // The difference must be exactly 0 before the next parameter is tried, or its change
            // could be mistaken for a remainder of this one.
            Assert.Equal((0, false), (Gallery.Difference(plain, Rig.Draw()), parameter.IsCustomValue));
        }
    }

    [Fact]
    public void Tiles_are_drawn_one_a_frame_and_one_that_fails_disturbs_nothing()
    {
        Start();
        // A filter and a slider are set first, because drawing a tile applies another filter and
        // aspect for a moment. The checks after two frames look for these values in the midst of
        // the work.
        Photo.Filters[2].Apply();
        Brightness.Parameter = 0.7f;
        var drawn = 0;
        // Counts the captures and lets the second fail. The failing one is the tile of Filters[1],
        // which shows that tiles are drawn in the order of the list.
        Cards.OnCapture = () => _ = ++drawn == 2 ? throw new InvalidOperationException("No memory.") : 0;

        Photo.UpdateFilterThumbnails();
        Host.Step(2);
        Assert.InRange(drawn, 2, 3);
        Assert.Equal((2, true), (Rig.Manager.Aspect, Photo.Filters[2].IsApplied));
        Assert.Equal(0.7f, Brightness.Parameter, 1e-5f);

        // Enough frames for the tiles that remain: one error is reported, one tile is missing, and
        // the others all differ from each other, compared by their encoded bytes.
        Host.Step(Photo.Filters.Length);
        Assert.Single(App.TakeErrors());
        Assert.Equal([Photo.Filters[1]], Photo.Filters.Where(filter => filter.Thumbnail is null));
        var tiles = Photo.Filters.Select(filter => filter.Thumbnail?.ReadBack()).OfType<Picture>().ToList();
        Assert.Equal(tiles.Count, tiles.DistinctBy(tile => Convert.ToHexString(tile.EncodePng())).Count());
    }
}
