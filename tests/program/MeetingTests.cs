/*
 * Lets two programs on one display share a room and exchange a message each way. Host and guest
 * have accounts of their own in one home, and the steps alternate: each side waits for what the
 * other has caused before the test goes on.
 */
namespace Kelvo.Tests;

public sealed class MeetingTests
{
    [Fact]
    public void Two_windows_meet_in_a_room_and_chat()
    {
        using var home = new NewHome();
        using var host = new ProgramWindow(home, "host");
        // Windows are 380 pixels wide, so at 400 the guest does not cover the host.
        using var guest = new ProgramWindow(home, "guest", left: 400, "--device", "guest");
        host.SignIn("Ada");
        host.MakeCharacter("Female", "Hinata");
        guest.SignIn("Ben");
        guest.MakeCharacter("Male", "Ren");

        host.Click("Home/Studio");
        host.Click("StudioSelection/Card");
        host.WaitForText("Atelier");
        host.Click("StudioSelection/Multiplay");
        host.Click("Stage/Invite");
        host.Click("ShareDialog/Confirm");
        host.WaitFor("Stage/Chat");

        guest.Press("ctrl+v");
        guest.Click("WorldInvitationConfirmation/Confirm");
        // WaitForText compares whole texts, so this holds only once the counter reads exactly so.
        host.WaitForText("2 / 4");
        guest.Click("Stage/Chat");
        guest.Click("Stage/Field");
        guest.Type("Hello Ada!");
        guest.Press("Return");
        host.WaitForText("Hello Ada!");
        host.Keep("meeting");
        guest.Keep("meeting");

        host.Click("Stage/Chat");
        host.Click("Stage/Field");
        host.Type("Hello Ben!");
        host.Press("Return");
        guest.WaitForText("Hello Ben!");
        host.Keep("chat");
        guest.Keep("chat");
        host.End();
        guest.End();
    }
}
