using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.AR;

/// <summary>The pictures of a camera, which is in use until the feed is disposed.</summary>
public interface ICameraFeed : IDisposable
{
    /// <summary>The newest picture, good until the next call; null when none has come since the last.</summary>
    Picture? TakeFrame();
}
