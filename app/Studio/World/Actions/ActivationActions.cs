using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>Shows objects only while the spot runs.</summary>
public sealed class ActivaterAction : WorldAction
{
    [Setting, Required]
    public SceneObject?[] ActivateObjects { get; set; } = [];

    public override void Excute(PlayerCore playerCore) => SetActive(ActivateObjects, true);

    public override void Cancel(PlayerCore playerCore) => SetActive(ActivateObjects, false);

    protected override void OnStarted() => SetActive(ActivateObjects, false);
}

/// <summary>Hides objects while the spot runs.</summary>
public sealed class DisableAction : WorldAction
{
    [Setting, Required]
    public SceneObject?[] DisableObjects { get; set; } = [];

    public override void Excute(PlayerCore playerCore) => SetActive(DisableObjects, false);

    public override void Cancel(PlayerCore playerCore) => SetActive(DisableObjects, true);

    protected override void OnStarted() => SetActive(DisableObjects, true);
}

/// <summary>Shows one object after the other, and before the first use none. An entry that is null shows nothing.</summary>
public sealed class ActivateInOrderAction : WorldAction
{
    [Setting, Required]
    public SceneObject?[] ActivateObjects { get; set; } = [];

    /// <summary>The entry that was shown last.</summary>
    public int Index { get; set => field = Util.LoopArrayIndex(value, ActivateObjects); }

    private SceneObject? Current => ActivateObjects.ElementAtOrDefault(Index).OrNull();

    public override void Excute(PlayerCore playerCore)
    {
        Current?.IsActive = false;
        Index++;
        Current?.IsActive = true;
    }

    public override void Cancel(PlayerCore playerCore) => SetActive(ActivateObjects, false);

    protected override void OnStarted()
    {
        SetActive(ActivateObjects, false);
        Index = ActivateObjects.Length - 1;
    }
}
