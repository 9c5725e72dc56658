using Kelvo.Engine.Drawing;
using KelvoCore.AssetStorage;

namespace Kelvo.Main;

/// <summary>The picture of a preset: a fixed texture, or one that is loaded from its bundle while somebody uses it.</summary>
public sealed class Thumbnail
{
    private readonly (ThumbnailLoadQueue Queue, BundleContentAddress Address)? source;
    private readonly List<Action<Texture2D>> waiting = [];
    private int references;

    public Thumbnail(Texture2D texture) => Texture = texture;

    public Thumbnail(ThumbnailLoadQueue thumbnailLoadQueue, BundleContentAddress bundleContentAddress)
    {
        ArgumentNullException.ThrowIfNull(thumbnailLoadQueue);
        ArgumentNullException.ThrowIfNull(bundleContentAddress);
        source = (thumbnailLoadQueue, bundleContentAddress);
        CurrentStatus = Status.Freed;
    }

    public enum Status
    {
        Constant,
        Freed,
        Loading,
        Loaded,
        Error,
    }

    public Status CurrentStatus { get; private set; }

    public Texture2D? Texture { get; private set; }

    /// <summary>Takes a reference. The callback gets the texture now or when it arrives, and nothing if the load fails.</summary>
    public void Load(Action<Texture2D> onLoaded)
    {
        references++;
        if (CurrentStatus is Status.Constant or Status.Loaded)
        {
            onLoaded(Texture!);
            return;
        }

        waiting.Add(onLoaded);
        if (CurrentStatus != Status.Loading)
            Request();
    }

    /// <summary>Gives a reference back. The last one frees a loaded texture.</summary>
    public void Unload()
    {
        if (references <= 0)
            throw new InvalidOperationException("Cannot unload already unloaded thumbnail");

        if (--references > 0 || source is not var (queue, address))
            return;

        queue.Cancel(address);
        if (Texture is not null)
            Free(Texture);
    }

    private void Request()
    {
        var (queue, address) = source!.Value;
        CurrentStatus = Status.Loading;
        queue.Load(address, OnLoaded, OnError, OnCancelled);
    }

    private void OnLoaded(Texture2D texture)
    {
        if (references < 1)
        {
            Free(texture);
            return;
        }

        Texture = texture;
        CurrentStatus = Status.Loaded;
        var callbacks = waiting.ToArray();
        waiting.Clear();
        foreach (var callback in callbacks)
            Callback.Run(texture, callback);
    }

    private void OnError(Exception error)
    {
        CurrentStatus = Status.Error;
        waiting.Clear();
    }

    private void OnCancelled()
    {
        // It may be wanted again by now, or another thumbnail of the same address may have cancelled it.
        if (references > 0)
            Request();
        else
            CurrentStatus = Status.Freed;
    }

    private void Free(Texture2D texture)
    {
        texture.Destroy();
        Texture = null;
        CurrentStatus = Status.Freed;
    }
}
