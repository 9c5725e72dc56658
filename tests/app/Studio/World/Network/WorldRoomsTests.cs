/*
 * Checks what a connection made with WorldRooms.Settings reports while the user is signed in and
 * after logout, then breaks a live connection under the running program and takes the offer to
 * reconnect. The visitor's event list and the stage's overlay show the outcomes.
 */
using Kelvo.Studio.World.Network;

namespace Kelvo.Tests;

public sealed class WorldRoomsTests : ProgramTest
{
    [Fact]
    public void The_programs_own_sign_in_opens_a_room_and_without_one_the_join_fails()
    {
        App.SignIn();
        var visitor = new Visitor(WorldRooms.Settings, "Hinata", "park");
        visitor.Connect();
        Host.StepUntil(() => visitor.Events.Count == 2);
        Assert.Equal(["ready", "joined 1"], visitor.Events);

        KelvoSDK.OAuth.Authentication.Instance.Logout();
        var signedOut = new Visitor(WorldRooms.Settings, "Hinata", "park");
        signedOut.Connect();
        Host.StepUntil(() => signedOut.Events.Count == 2);
        Assert.Equal(["failed 1", "ConnectionLost"], signedOut.Events);
    }

    [Fact]
    public void A_lost_connection_ends_in_the_offer_to_reconnect_and_that_brings_the_player_back()
    {
        StartAtHome();
        Action? drop = null;
        // Each request to the rooms path overwrites drop, so it aborts the latest connection. The
        // handler must be added before the stage is entered, or drop would still be null when
        // called.
        App.Services.Faults.Requested += request =>
        {
            if (request.Path == "/api/rooms")
                drop = request.HttpContext.Abort;
        };
        App.EnterStage(RunningProgram.Atelier, multiplay: true);
        drop!();
        Host.StepUntil(() => App.CurrentStage.currentVRM is null);
        App.Settle();
        Assert.Equal(Kelvo.Main.Studio.Overlay.Reconnect, App.Stage.Overlay);

        App.Stage.Reconnect();
        App.FinishEntry();
        Assert.Equal(Kelvo.Main.Studio.Overlay.None, App.Stage.Overlay);
    }
}
