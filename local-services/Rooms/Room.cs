namespace Kelvo.LocalServices;

/// <summary>
/// The members of one room and what they tell each other. An object is named by its owner's number and the owner's id for it.
/// The number is added here, so nobody can speak for another's object. Payloads are passed on unread.
/// </summary>
/// <param name="kind">The region and version that all members share.</param>
internal sealed class Room(string name, (string Region, string Version) kind, int capacity)
{
    private readonly List<Member> members = [];
    private readonly List<(Member Sender, int Id, byte[] Payload)> bufferedCalls = [];
    private readonly Dictionary<string, Allowance> allowances = [];
    private int lastNumber;

    public string Name => name;

    public (string Region, string Version) Kind => kind;

    /// <summary>In the order of their coming. The first is the host.</summary>
    public IReadOnlyList<Member> Members => members;

    public bool IsFull => members.Count >= capacity;

    public Member? Find(string userId) => members.Find(member => member.Peer.UserId == userId);

    /// <summary>What an account that has been here has left, so that nobody gets round the limits by connecting anew.</summary>
    public Allowance? AllowanceOf(string userId) => allowances.GetValueOrDefault(userId);

    public void Add(Peer peer, string displayName)
    {
        allowances[peer.UserId] = peer.Allowance;
        var joiner = new Member(this, peer, ++lastNumber, displayName);
        Tell(except: null, "Entered", joiner.Number, peer.UserId, displayName);
        members.Add(joiner);
        peer.Member = joiner;
        foreach (var member in members)
            peer.Send("Entered", member.Number, member.Peer.UserId, member.Name);

        peer.Send("Joined", name, joiner.Number);
        foreach (var member in members)
        {
            foreach (var (id, payload) in member.Objects)
                peer.Send("Created", member.Number, id, payload);
        }

        foreach (var (sender, id, payload) in bufferedCalls)
            peer.Send("Called", sender.Number, id, payload);
    }

    public void Remove(Member member)
    {
        members.Remove(member);
        member.Peer.Member = null;
        member.Listener?.Member = null;
        member.Listener?.Send("Unsubscribed", name);
        bufferedCalls.RemoveAll(call => call.Sender == member);
        Tell(except: null, "Left", member.Number);
    }

    public void Create(Member owner, int id, byte[] payload)
    {
        if (owner.Objects.Count < RoomLimits.ObjectsPerMember && owner.Objects.TryAdd(id, payload))
            Tell(except: owner, "Created", owner.Number, id, payload);
    }

    public void Destroy(Member owner, int id)
    {
        if (!owner.Objects.Remove(id))
            return;

        bufferedCalls.RemoveAll(call => call.Sender == owner && call.Id == id);
        Tell(except: owner, "Destroyed", owner.Number, id);
    }

    public void Stream(Member owner, int id, byte[] payload)
    {
        if (owner.Objects.ContainsKey(id))
            Tell(except: owner, "Streamed", owner.Number, id, payload);
    }

    /// <summary>The sender gets the call too, so that all members run all calls in one order.</summary>
    public void Call(Member owner, int id, byte[] payload, bool isBuffered)
    {
        if (!owner.Objects.ContainsKey(id))
            return;

        Tell(except: null, "Called", owner.Number, id, payload);
        if (!isBuffered)
            return;

        if (bufferedCalls.Count(call => call.Sender == owner) == RoomLimits.BufferedCallsPerMember)
            bufferedCalls.RemoveAt(bufferedCalls.FindIndex(call => call.Sender == owner));

        bufferedCalls.Add((owner, id, payload));
    }

    public void Publish(Member sender, byte code, byte[] payload)
    {
        foreach (var member in members)
            member.Listener?.Send("Published", name, sender.Peer.UserId, code, payload);
    }

    private void Tell(Member? except, string method, params object?[] arguments)
    {
        foreach (var member in members)
        {
            if (member != except)
                member.Peer.Send(method, arguments);
        }
    }
}
