using System.Collections.Concurrent;
using Kelvo.Studio.World.Network;
using Microsoft.AspNetCore.Http;

namespace Kelvo.Tests;

/// <summary>The user's world in a room of the real services, with scripted members beside it.</summary>
public abstract class WorldRoomTest : SmallWorldTest
{
    protected const string LicensePath = "/api/download_licenses/multiplay";

    private readonly ConcurrentQueue<string> requests = [];
    private readonly ConcurrentDictionary<string, HttpContext> lastRequests = [];

    protected WorldRoomTest() => App.Services.Faults.Requested += request =>
    {
        requests.Enqueue(request.Path);
        lastRequests[request.Path] = request.HttpContext;
    };

    protected static ConnectionTargetRoom Invitation { get; } =
        new("local", new string('a', 32), ConnectionTargetRoom.AppRoomVersion, null, null);

    protected string? OwnLicense => Controller.PlayerCore?.Owner.GetComponent<NetworkVRMView>()!.licenseId;

    protected int Requests(string pathStart) => requests.Count(path => path.StartsWith(pathStart, StringComparison.Ordinal));

    /// <summary>Breaks the connection that was last made to the room service.</summary>
    protected void DropLastConnection() => lastRequests["/api/rooms"].Abort();

    private protected ScriptedMember Join(string name)
    {
        var member = new ScriptedMember(App.Services, name, Invitation.RoomId, Animations.MaleAnimation.controller);
        Until(() => member.Own is not null);
        return member;
    }

    /// <summary>The player by which the user sees a member.</summary>
    protected Kelvo.Studio.Player.PlayerCore? CopyOf(string name) => Controller.Room.Views
        .FirstOrDefault(view => view.Player!.NickName == name)?.Owner.GetComponent<Kelvo.Studio.Player.PlayerCore>();
}
