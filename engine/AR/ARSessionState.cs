namespace Kelvo.Engine.AR;

/// <summary>How far an <see cref="ARSession"/> has come. A desktop is never unsupported and has nothing to install.</summary>
public enum ARSessionState
{
    None,
    Unsupported,
    CheckingAvailability,
    NeedsInstall,
    Installing,

    /// <summary>AR is available, and not running.</summary>
    Ready,

    /// <summary>The session runs and has no floor yet.</summary>
    Initializing,

    Tracking,
}
