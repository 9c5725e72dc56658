namespace Kelvo.LocalServices;

/// <summary>Counts how much of each kind of message one client may still send.</summary>
internal sealed class Allowance
{
    public RateLimit Changes { get; } = RoomLimits.ForChanges();

    public RateLimit States { get; } = RoomLimits.ForStates();

    public RateLimit PassingCalls { get; } = RoomLimits.ForPassingCalls();

    public RateLimit Chat { get; } = RoomLimits.ForChat();
}
