/*
 * Checks the queue that loads thumbnails, the sharing of a texture among its users, and the taking
 * of a picture with a camera. The storage is a proxy that only records the calls it gets, so a
 * test decides when and in which order loads succeed or fail. Loads are numbered by the order in
 * which they started, and paths are single letters, so the string of started paths shows the
 * queue's progress at a glance.
 */
using System.Reflection;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main;
using KelvoCore.AssetStorage;

namespace Kelvo.Tests;

public sealed class ThumbnailTests : IDisposable
{
    private readonly TestHost host = new();
    /// <summary>
    /// The proxy object derives from ManualStorage and also implements the interface, hence the
    /// casts in both directions. DispatchProxy needs a base class that is not sealed and has a
    /// parameterless constructor.
    /// </summary>
    private readonly ManualStorage storage = (ManualStorage)DispatchProxy.Create<IBundleAssetStorage, ManualStorage>();
    private readonly ThumbnailLoadQueue queue;
    private readonly List<Texture2D> received = [];

    public ThumbnailTests() => queue = new ThumbnailLoadQueue((IBundleAssetStorage)storage);

    public void Dispose() => host.Dispose();

    [Fact]
    public void Five_loads_run_at_once_and_the_others_follow_in_order_whatever_the_callbacks_throw()
    {
        // Seven loads are wanted and five start. Load 0 succeeds but its callback throws, and
        // still 5 follows; load 3 fails, and 6 follows. Neither may cost the queue one of its five
        // places.
        Of("0").Load(_ => throw new InvalidOperationException("A broken tile."));
        Load("123456");
        Assert.Equal("01234", storage.Started);

        storage.Succeed(0);
        Assert.Equal("012345", storage.Started);
        storage.Fail(3);
        Assert.Equal("0123456", storage.Started);
        Assert.Single(host.Errors);
    }

    [Fact]
    public void Users_share_one_load_and_the_last_to_leave_frees_the_texture()
    {
        var thumbnail = Load("a");
        thumbnail.Load(received.Add);
        var texture = storage.Succeed(0);
        thumbnail.Unload();
        // The texture is already there, so this callback gets it at once and no second load
        // starts. Two users remain: two came, one left and one came again.
        thumbnail.Load(received.Add);
        Assert.Equal([texture, texture, texture], received);

        thumbnail.Unload();
        thumbnail.Unload();
        // The texture counts as destroyed only after a step of the host.
        host.Step();

        Assert.False(texture.IsAlive);
        Assert.Equal("a", storage.Started);
        Assert.Throws<InvalidOperationException>(thumbnail.Unload);
    }

    [Fact]
    public void What_nobody_wants_any_more_is_not_loaded_or_is_freed_when_it_arrives()
    {
        // Thumbnail 4 is cancelled while its load is running, and "a" while it still waits for a
        // place. The first must be freed on arrival, and the second must not start when that place
        // becomes free.
        Load("01234").Unload();
        Load("a").Unload();

        var late = storage.Succeed(4);
        host.Step();

        Assert.Equal("01234", storage.Started);
        Assert.False(late.IsAlive);
        Assert.Empty(received);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_cancelled_thumbnail_that_is_still_wanted_gets_its_texture(bool isCancelledByAnother)
    {
        // These take all five places, so "a" is still waiting when it is cancelled.
        Load("01234");
        var thumbnail = Load("a");
        (isCancelledByAnother ? Load("a") : thumbnail).Unload();
        thumbnail.Load(received.Add);

        storage.Fail(0);

        Assert.Equal("01234a", storage.Started);
        Assert.Same(storage.Succeed(5), thumbnail.Texture);
        // Both callbacks given to this thumbnail count, including the one passed before it was
        // unloaded in the first case. The other thumbnail for "a" gets nothing, as it was
        // cancelled.
        Assert.Equal(2, received.Count);
    }

    [Fact]
    public void After_a_failure_the_next_user_loads_again()
    {
        var thumbnail = Load("a");
        storage.Fail(0);
        Assert.Equal(Thumbnail.Status.Error, thumbnail.CurrentStatus);

        thumbnail.Load(received.Add);

        // The new load has the number 1. Only the new callback gets the texture, since the first
        // one ended with the failure.
        Assert.Equal([storage.Succeed(1)], received);
    }

    [Fact]
    public void A_fixed_thumbnail_keeps_its_texture()
    {
        var thumbnail = new Thumbnail(new Texture2D(1, 1));
        thumbnail.Load(received.Add);
        thumbnail.Unload();
        host.Step();

        Assert.Same(received.Single().OrNull(), thumbnail.Texture);
    }

    [Fact]
    public void A_picture_is_taken_from_the_given_place_and_leaves_the_camera_off()
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.BackgroundColor = new Color(1, 0, 0);
        // Starts at a place other than the requested one, so the final comparison also proves that
        // the listener ran while the camera was moved.
        var seenFrom = Vector3.Zero;
        camera.BeforeRender.AddListener(() => seenFrom = camera.Transform.Position);

        Util.Thumbnail.Take(camera, 8, 4, Vector3.One, Quaternion.Identity, out var texture);

        Assert.Equal((8, 4, new Color32(255, 0, 0, 255)), (texture.Width, texture.Height, texture.GetPixels()[0]));
        Assert.Equal((Vector3.One, false, null), (seenFrom, camera.Enabled, camera.Target));
    }

    /// <summary>
    /// Each call makes a separate thumbnail, even for a path used before, but all share the one
    /// queue.
    /// </summary>
    private Thumbnail Of(string path) => new(queue, new BundleContentAddress("bundle", path));

    /// <summary>Loads a thumbnail for each letter, and returns the last.</summary>
    private Thumbnail Load(string paths)
    {
        var thumbnails = paths.Select(path => Of($"{path}")).ToList();
        thumbnails.ForEach(thumbnail => thumbnail.Load(received.Add));
        return thumbnails[^1];
    }

    /// <summary>A storage that is asked only for textures, and answers when it is told to.</summary>
    public class ManualStorage : DispatchProxy
    {
        /// <summary>
        /// The arguments of each call in order of arrival; the index is the load number that
        /// Succeed and Fail take.
        /// </summary>
        private readonly List<object?[]> calls = [];

        public string Started => string.Concat(calls.Select(call => ((BundleContentAddress)call[0]!).path));

        public Texture2D Succeed(int load)
        {
            var texture = new Texture2D(1, 1);
            ((Action<Texture2D>)calls[load][2]!)(texture);
            return texture;
        }

        public void Fail(int load) => ((Action<Exception>)calls[load][3]!)(new TimeoutException());

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            // The method is not looked at. Argument 0 must be the address, 2 the success callback
            // and 3 the failure callback, so a call of another shape would upset the numbering and
            // the casts. Returning null suits methods without a result.
            calls.Add(args!);
            return null;
        }
    }
}
