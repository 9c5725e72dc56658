using System.Collections;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.AR;

/// <summary>
/// Stands in for a phone's tracking while it is enabled. Nothing is tracked: the floor is taken for found a second after
/// the session has started or was reset.
/// </summary>
public sealed class ARSession : Component, IUpdate
{
    public const float SecondsToFindFloor = 1;

    private float secondsScanned;

    public ARSessionState State { get; private set; }

    /// <summary>The steps of a task that ends when it is known whether AR can be had.</summary>
    /// <param name="isSupported">The device's answer.</param>
    public IEnumerator CheckAvailability(bool isSupported)
    {
        if (State is not (ARSessionState.None or ARSessionState.CheckingAvailability))
            yield break;

        State = ARSessionState.CheckingAvailability;
        yield return null;

        if (State == ARSessionState.CheckingAvailability)
            State = isSupported ? ARSessionState.Ready : ARSessionState.Unsupported;
    }

    /// <summary>Forgets the floor; a running session looks for it again.</summary>
    public void Reset()
    {
        secondsScanned = 0;
        if (IsActiveAndEnabled)
            State = ARSessionState.Initializing;
    }

    void IUpdate.Update()
    {
        secondsScanned += Time.Delta;
        if (secondsScanned >= SecondsToFindFloor)
            State = ARSessionState.Tracking;
    }

    protected override void OnEnabled() => Reset();

    protected override void OnDisabled() => State = ARSessionState.Ready;
}
