using Kelvo.Studio.World.Network;

namespace Kelvo.Main.Studio.StageType;

/// <summary>A stage that the studio offers.</summary>
public abstract class StageTypeViewModel(Resources resources) : ViewModel(resources)
{
    /// <summary>What links call it.</summary>
    public abstract string Identifier { get; }

    /// <summary>Loads what the stage needs, and shows it.</summary>
    public abstract void Enter(StageEntry entry);
}

/// <summary>How a stage is entered.</summary>
/// <param name="InitialModelId">A model of the sharing service to place on it.</param>
/// <param name="Room">The room that the user was invited to.</param>
public sealed record StageEntry(bool IsMultiplay, string? InitialModelId = null, ConnectionTargetRoom? Room = null);
