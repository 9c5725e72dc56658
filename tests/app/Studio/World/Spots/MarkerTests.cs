/*
 * Checks where the card of a factory spot appears on the screen, which spot events are raised when
 * volumes overlap, and which addresses may be opened. SpotFor makes a spot together with the item
 * it shows, and so has to be called before Enter. ShowCard sets the screen, enters the world and
 * places the card, after which a test moves the item, steps a frame and reads the card's position.
 */
using Kelvo.Desktop;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Studio.World;

namespace Kelvo.Tests;

public sealed class MarkerTests : SpotTest
{
    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 1)]
    [InlineData(2, 2)]
    public void A_card_lies_over_its_item_whatever_the_size_of_the_cameras_texture(int divisor, float displayScale)
    {
        var (card, camera) = ShowCard(divisor, displayScale);

        // Far off, since the camera moves a little with the player's breath before the card is placed.
        Find("Item").Transform.Position = camera.ViewportToRay(new Vector2(0.25f, 0.75f)).PointAt(200);
        Host.Step();

        // A quarter of 1080 is 270 and three quarters of 1920 is 1440. Neither the smaller texture
        // nor the display scale may change that.
        AssertNear(new Vector3(270, 1440, 0), card.Position, 1);
    }

    [Fact]
    public void A_card_is_off_the_screen_while_its_item_is_behind_the_camera()
    {
        var (card, camera) = ShowCard(divisor: 1, displayScale: 1);
        var screen = new Rect(Vector2.Zero, Screen.Size);

        // The query is lazy and runs as it is compared, so each distance is set, stepped and read
        // before the next: behind first, then ahead.
        Assert.Equal([false, true], ((float[])[-3, 3]).Select(distance =>
        {
            Find("Item").Transform.Position = camera.Transform.Position + camera.Transform.Forward * distance;
            Host.Step();
            return screen.Contains(card.Position.AsVector2());
        }));
    }

    [Fact]
    public void Of_two_factory_spots_that_overlap_only_the_one_that_was_left_ends()
    {
        Volume("First", There, SpotFor("https://example.org/first"));
        // First covers x from -1 to 1 and Second from 0 to 2, so the three stops lie in First
        // alone, in both, and in Second alone.
        Volume("Second", There + Vector3.UnitX, SpotFor("https://example.org/second"));
        Enter();
        List<string> events = [];
        Controller.WorldEvents.OnEnterFactorySpotEvent.AddListener(spot => events.Add($"enter {spot.Name} {spot.IsValid}"));
        Controller.WorldEvents.OnExitFactorySpotEvent.AddListener(spot => events.Add($"exit {spot.Name} {spot.IsValid}"));

        foreach (var x in (float[])[-0.5f, 0.5f, 1.5f])
            GoTo(There + x * Vector3.UnitX);

        Assert.Equal(["enter First True", "enter Second True", "exit First False"], events);
    }

    [Theory]
    [InlineData("https://example.org/hat", 1)]
    [InlineData("file:///etc/passwd", 0)]
    public void An_items_address_is_opened_only_if_it_is_a_web_page(string url, int opened)
    {
        // Installed before the call, so that addresses are noted here for the check below.
        var device = RecordingDevice.Install();
        Volume("Stand", There, SpotFor(url));
        Enter();

        Find<FactorySpot>("Stand").OpenItemUrl();
        Host.Step();

        Assert.Equal(Enumerable.Repeat(url, opened), device.OpenedAddresses);
        // Empties the log, since any error left there would fail the test in Dispose.
        Host.ClearLog();
    }

    private FactorySpot SpotFor(string url) => new() { UserData = new() { Url = url }, DisplayTarget = Thing("Item").Transform };

    private (UIRect Card, Camera Camera) ShowCard(int divisor, float displayScale)
    {
        Host.Resize(1080, 1920, displayScale);
        Volume("Stand", There, SpotFor(""));
        Enter();
        // Comes after the resize, so the texture can be smaller than the screen: with a divisor of
        // 2 it is 540 by 960.
        Controller.CameraManager.ChangeTargetTexture(new Vector2Int(1080 / divisor, 1920 / divisor));
        Run(3);
        var card = new Element
        {
            Children = { new Studio.World.View.FactoryInfomation { TargetFactorySpot = Find<FactorySpot>("Stand") } },
        };
        card.Place(UICanvas.Create().Owner);
        return (card.Body!, Controller.CameraManager.MainCamera);
    }
}
