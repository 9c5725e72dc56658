using Kelvo.Engine.Vrm;

namespace KelvoSDK;

/// <summary>Sets the limits of one load.</summary>
public sealed class HubModelDeserializerOption
{
    /// <summary>The cache keeps at most this many models.</summary>
    public uint MaxCacheCount { get; set; } = 10;

    /// <summary>The download may take this many seconds.</summary>
    public int DownloadTimeout { get; set; } = ServiceConnection.TransferTimeout;

    /// <summary>A model that asks for more is refused.</summary>
    public ModelLimits ModelLimits { get; set; } = ModelLimits.Own;
}
