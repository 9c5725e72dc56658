/*
 * Checks what a client sends and hands it to Room or RoomDirectory under the directory's lock. A
 * client calls Connect once, which fixes its region and version, and then JoinOrCreate; until that
 * succeeds, object calls reach no room. A refused change ends the connection through AdmitChange,
 * while states and unbuffered calls over their rate are only dropped.
 */
using System.Diagnostics.CodeAnalysis;

namespace Kelvo.LocalServices;

/// <summary>What a client can ask of the rooms. What comes from outside a room, as after a kick, is dropped.</summary>
internal sealed class RoomHub(RoomDirectory rooms) : PeerHub
{
    /// <summary>Invitations carry the region, and take only lowercase letters for it.</summary>
    private const string DefaultRegion = "local";

    private (string Region, string Version)? Kind
    {
        get => Context.Items.TryGetValue(nameof(Kind), out var kind) ? ((string, string)?)kind : null;
        set => Context.Items[nameof(Kind)] = value;
    }

    public void Connect(string? region, string? version)
    {
        region ??= DefaultRegion;
        // A second Connect fails on Kind and ends the connection, so region and version stay fixed
        // once set.
        if (!Peer.AdmitChange(Kind is null && IsName(region) && region.All(char.IsAsciiLetterLower) && IsName(version)))
            return;

        Kind = (region, version!);
        Peer.Send("Connected", Peer.UserId, region);
    }

    public void JoinOrCreate(string? name, int capacity, string? displayName)
    {
        var isWellFormed = IsName(name) && capacity is > 0 and <= RoomLimits.Members
            && displayName is { Length: <= RoomLimits.NameLength };
        lock (rooms.Lock)
        {
            // Taken over before AdmitChange, so that this join already counts against it. An
            // account that has just spent its burst of 200 changes and reconnects at once is
            // refused here.
            if (isWellFormed && rooms.Find(name!)?.AllowanceOf(Peer.UserId) is { } earlier)
                Peer.Allowance = earlier;

            if (Peer.AdmitChange(isWellFormed && Kind is not null && Peer.Member is null))
                rooms.JoinOrCreate(Peer, name!, Kind!.Value, capacity, displayName!);
        }
    }

    public void Create(int id, byte[]? payload)
    {
        lock (rooms.Lock)
        {
            if (Peer.AdmitChange(IsPayload(payload)) && Peer.Member is { } member)
                member.Room.Create(member, id, payload!);
        }
    }

    public void Destroy(int id)
    {
        lock (rooms.Lock)
        {
            if (Peer.AdmitChange() && Peer.Member is { } member)
                member.Room.Destroy(member, id);
        }
    }

    public void Stream(int id, byte[]? payload)
    {
        lock (rooms.Lock)
        {
            // The payload is checked first, so an ill-formed state costs nothing from the
            // allowance.
            if (IsPayload(payload) && Peer.Allowance.States.TryTake() && Peer.Member is { } member)
                member.Room.Stream(member, id, payload);
        }
    }

    public void Call(int id, byte[]? payload, bool isBuffered)
    {
        lock (rooms.Lock)
        {
            // A buffered call is replayed to late joiners, so it counts as a change and one too
            // many ends the connection.
            var isAdmitted = isBuffered ? Peer.AdmitChange() : Peer.Allowance.PassingCalls.TryTake();
            if (IsPayload(payload) && isAdmitted && Peer.Member is { } member)
                member.Room.Call(member, id, payload, isBuffered);
        }
    }

    public void Kick(int number)
    {
        lock (rooms.Lock)
        {
            // The first member is the host, and a kick from another member does nothing.
            if (!Peer.AdmitChange() || Peer.Member is not { } member || member.Room.Members[0] != member)
                return;

            // Skipping the first keeps the host from kicking itself. An unknown number matches
            // nobody.
            if (member.Room.Members.Skip(1).FirstOrDefault(other => other.Number == number) is { } kicked)
                rooms.Expel(kicked);
        }
    }

    protected override void OnGone()
    {
        lock (rooms.Lock)
        {
            // Null after a kick or once the account has rejoined from a new connection, so the old
            // one's late end leaves the new member alone.
            if (Peer.Member is { } member)
                rooms.Leave(member);
        }
    }

    private static bool IsPayload([NotNullWhen(true)] byte[]? bytes) => bytes is { Length: <= RoomLimits.PayloadBytes };

    private static bool IsName(string? text) => text is { Length: > 0 and <= RoomLimits.NameLength };
}
