using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.WorldActions;

namespace Kelvo.Studio.World;

/// <summary>Shows a decoration until the end of 2019, by the device's local time.</summary>
public sealed class ChristmasOnly : Component
{
    private static readonly DateTime EndOfYear = new(2019, 12, 31, 23, 59, 59);

    [Setting]
    public SceneObject? Target { get => field.OrNull(); set; }

    public bool IsChristmas => Clock.GetLocalNow().DateTime < EndOfYear;

    internal TimeProvider Clock { get; init; } = TimeProvider.System;

    protected override void OnCreated() => Target?.IsActive = IsChristmas;
}

/// <summary>Hides its object in photo mode, as befits the sign that marks a spot.</summary>
public sealed class PhotoModeActivityToggle : Component, ISceneLoadReceiver
{
    private ViewEvents? events;

    public void SceneLoadCompleted(SceneController sceneController)
    {
        events = sceneController.ViewEvents;
        events.OnEnterPhotoMode.AddListener(Hide);
        events.OnLeavePhtooMode.AddListener(Show);
    }

    protected override void OnDestroyed()
    {
        events?.OnEnterPhotoMode.RemoveListener(Hide);
        events?.OnLeavePhtooMode.RemoveListener(Show);
    }

    private void Hide() => Owner.IsActive = false;

    private void Show() => Owner.IsActive = true;
}

/// <summary>Hides other objects while its own is active, as a spot's camera does with the signs that mark the spots.</summary>
public sealed class HidesOthers : Component
{
    [Setting]
    public SceneObject?[] Others { get; set; } = [];

    protected override void OnEnabled() => WorldAction.SetActive(Others, false);

    protected override void OnDisabled() => WorldAction.SetActive(Others, true);
}

/// <summary>Marks an object that only helps a world's maker: it goes as soon as it wakes.</summary>
public sealed class PreviewOnly : Component
{
    protected override void OnCreated() => Owner.Destroy();
}
