/*
 * Walks four characters in circles on a running stage and counts the managed bytes that 600 frames
 * allocate on this thread. FullRoom enters the stage for several players, lets FillRoom add three
 * scripted members, and walks twice, the first time only to warm up. Two listeners on
 * FrameLoop.Network bracket the handling of messages, so that its share can be taken off the
 * total.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.World.Network;

namespace Kelvo.Bench.Services;

/// <summary>What a frame of a full room allocates, with the stage screen up and everybody walking in real characters.</summary>
internal static class WorldMeasures
{
    private const int Frames = 600;
    private static readonly TimeSpan FrameTime = TimeSpan.FromSeconds(1.0 / 60);

    [Measure("world-room")]
    private static void FullRoom(Report report)
    {
        using var program = RunningProgram.AtHome();

        // The room's clients, the other three members' too, run between this listener and the one that is added last.
        var forMessages = 0L;
        // Minus before and plus after leaves the difference: 1,000 bytes on the counter first and
        // 1,400 last add 400.
        FrameLoop.Network.AddListener(() => forMessages -= GC.GetAllocatedBytesForCurrentThread());
        program.EnterStage(RunningProgram.Atelier, multiplay: true);
        var others = FillRoom(program);
        FrameLoop.Network.AddListener(() => forMessages += GC.GetAllocatedBytesForCurrentThread());
        var spawn = program.Avatar.Transform.Position;

        WalkInCircles();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // Drops what the first walk added, so that both figures cover the same 600 frames.
        forMessages = 0;
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        WalkInCircles();
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        report.Count($"allocated by {Frames} frames of four, messages aside", allocated - forMessages, 0, "bytes");
        report.Note("allocated for each client's messages", $"{forMessages / 4 / Frames,9} bytes a frame");

        void WalkInCircles()
        {
            for (var frame = 0; frame < Frames; frame++)
            {
                // A circle takes 120 frames, so a walk is five whole turns and the second goes on
                // from the first without a jump.
                var (sin, cos) = MathF.SinCos(frame * MathF.Tau / 120);
                program.Stage.Move(new Vector3(sin, cos, 0) / 2);
                for (var i = 0; i < others.Length; i++)
                    others[i].Transform.Position = spawn + new Vector3(sin + i - 1, 0, cos + 1);

                program.Host.Step();
                Thread.Sleep(FrameTime);
            }
        }
    }

    private static ScriptedMember.Puppet[] FillRoom(RunningProgram program)
    {
        var controller = ((WorldModel)program.CurrentStage).sceneController;
        var own = controller.PlayerCore!;
        var view = own.Owner.GetComponent<NetworkVRMView>()!;
        var members = Array.ConvertAll(["Bob", "Cy", "Di"], name =>
            new ScriptedMember(program.Services, name, controller.Room.RoomName!, own.PlayerAnimator.Animator.Controller!));
        // The code below reads the license and each member's Own, so both must be there first.
        program.Host.StepUntil(() => view.licenseId is not null && members.All(member => member.Own is not null));
        var puppets = Array.ConvertAll(members, member => member.Own!);
        foreach (var puppet in puppets)
        {
            puppet.License = view.licenseId;
            puppet.Animator.SetBool("OnGround", true);
            puppet.Animator.SetFloat("Forward", 0.5f);
            puppet.Animator.SetFloat("Pace", 1);
        }

        // Four are one's own character and the three puppets', so the measuring starts with
        // everybody loaded.
        program.Host.StepUntil(() => controller.Owner.GetComponentsInTree<Engine.Vrm.FirstPerson>().Count == 4);
        return puppets;
    }
}
