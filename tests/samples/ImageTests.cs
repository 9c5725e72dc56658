/*
 * Checks which pictures the cache keeps when it is full, and which picture is shown when two loads
 * for one place overlap. The first test uses a cache of its own, the second the shared instance
 * that LoadImage reads from.
 */
using Kelvo.Engine.Drawing;
using KelvoSDK.Examples.Core;

namespace KelvoSDK.Samples.Tests;

public sealed class ImageTests : SampleTest
{
    [Fact]
    public void A_full_cache_keeps_the_ninety_pictures_that_were_used_last()
    {
        var cache = new LoadImageCacheStorage();
        var texture = new Texture2D(1, 1);
        var addresses = Enumerable.Range(0, 101).Select(number => $"{number}").ToList();
        addresses[..100].ForEach(address => cache.Save(address, texture));
        // Loading counts as use. It moves the oldest entry to the end of the queue, so that 1 to
        // 10 are dropped and 0 stays.
        cache.Load("0");
        cache.Save("100", texture);

        // The 101st picture makes the full cache shrink to the 90 used last, and is then added
        // itself: 90 + 1 = 91.
        Assert.Equal(91, addresses.Count(address => cache.Load(address) is not null));
        Assert.NotNull(cache.Load("0"));
    }

    [Fact]
    public void A_slow_picture_does_not_replace_the_one_that_was_asked_for_after_it()
    {
        Services.Faults.Answer("/slow", 200, new Picture(2, 2).EncodePng());
        Services.Faults.Answer("/witness", 200, new Picture(2, 2).EncodePng());
        var canvas = Ui.Canvas("Test");
        var picture = canvas.Picture(10);
        var witness = canvas.Picture(10);
        var newer = new Texture2D(1, 1);
        LoadImageCacheStorage.Instance.Save("newer", newer);

        var image = LoadImage.On(picture);
        image.Load(new WebImage { url = $"{Services.Address}slow" });
        image.Load(new WebImage { url = "newer" });
        Host.StepUntil(() => Requests.Contains("/slow"));
        // Asked for after the slow picture's request was seen, so its arrival shows that the slow
        // one has had its time to do harm.
        LoadImage.On(witness).Load(new WebImage { url = $"{Services.Address}witness" });
        Host.StepUntil(() => witness.Texture is not null);

        Assert.Same(newer, picture.Texture);
    }
}
