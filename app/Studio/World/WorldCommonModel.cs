namespace Kelvo.Main.World;

/// <summary>The signed-in account's progress on the world stages.</summary>
public sealed class WorldCommonModel
{
    public bool isTutorialCompleted;

    /// <summary>The version of the emotes and poses for which <see cref="usedNewClips"/> was collected.</summary>
    public int animationDataVersion;

    /// <summary>The clips marked as new that the user has already played.</summary>
    public List<string> usedNewClips = [];

    public static WorldCommonModel CreateWithPersistencyState(Stored.World state) => new()
    {
        isTutorialCompleted = state.IsTutorialCompleted,
        animationDataVersion = state.AnimationDataVersion,
        usedNewClips = [.. state.UsedNewClips ?? []],
    };

    public Stored.World ToPersistencyState() => Stored.World.Create(isTutorialCompleted, animationDataVersion, usedNewClips);
}
