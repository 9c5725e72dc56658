namespace Kelvo.LocalServices;

/// <summary>Says how much one client can make the services hold and pass on.</summary>
internal static class RoomLimits
{
    public const int ConnectionsPerAccount = 16;
    public const int Members = 4;
    public const int ObjectsPerMember = 4;

    /// <summary>Beyond this a member's oldest call is forgotten, as the newest say how things stand.</summary>
    public const int BufferedCallsPerMember = 128;

    /// <summary>Applies to the names of rooms and members, to regions and to versions.</summary>
    public const int NameLength = 64;

    public const int MessageBytes = 4096;

    /// <summary>For an object, a state or a call. With the rates, it keeps one member from choking another's line.</summary>
    public const int PayloadBytes = 512;

    /// <summary>What may wait for a client that does not read. It is well above all that a late joiner is told at once.</summary>
    public const int WaitingMessages = 2048;

    public static RateLimit ForStates() => new(perSecond: 50, burst: 200);

    /// <summary>Allows for a call in every frame.</summary>
    public static RateLimit ForPassingCalls() => new(perSecond: 150, burst: 300);

    /// <summary>Covers all that must not be lost: joining, objects, buffered calls, kicks, subscriptions.</summary>
    public static RateLimit ForChanges() => new(perSecond: 20, burst: 200);

    public static RateLimit ForChat() => new(perSecond: 3, burst: 20);
}
