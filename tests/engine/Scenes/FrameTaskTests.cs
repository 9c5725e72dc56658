/*
 * Pins down in which frame a task runs and how it ends. Iterators write a word and the current
 * frame number into a shared trace, which the tests compare with the expected lines after stepping
 * the host by hand.
 */
using System.Collections;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Scenes;

public sealed class FrameTaskTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly List<string> trace = [];

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_task_steps_inside_its_start_then_once_a_frame_and_honours_what_it_yields()
    {
        // Traced: the start runs up to the first yield in frame 1, and yielding 0 waits for frame
        // 2. There Inner begins at once, ends in frame 3, and Outer goes on in that same frame.
        // One second is four frames of 0.25, hence 7.
        MainThread.Post(() => FrameTasks.Start(Outer()));
        host.Step(10, seconds: 0.25f);

        Assert.Equal(["first 1", "inner 2", "after inner 3", "after wait 7"], trace);

        IEnumerator Outer()
        {
            Mark("first");
            yield return 0;
            yield return Inner();
            Mark("after inner");
            yield return Wait.Seconds(1);
            Mark("after wait");
        }

        IEnumerator Inner()
        {
            Mark("inner");
            yield return null;
        }
    }

    [Theory]
    [InlineData("stop")]
    [InlineData("stop from inside")]
    [InlineData("disable")]
    [InlineData("deactivate")]
    [InlineData("destroy")]
    [InlineData("throw")]
    public void However_a_task_is_ended_its_finally_blocks_run_and_it_never_resumes(string how)
    {
        var worker = new SceneObject("Worker").AddComponent<Worker>();
        // Declared apart from its assignment because Body captures it. StartTask already runs Body
        // to its first yield, so Body may use the task only after that.
        RunningTask? task = null;
        task = worker.StartTask(Guarded("outer", Guarded("inner", Body())))!;
        host.Step();
        if (how == "stop")
            task.Stop();
        else if (how == "disable")
            worker.Enabled = false;
        else if (how == "deactivate")
            worker.Owner.IsActive = false;
        else if (how == "destroy")
            worker.DestroyNow();

        // Wakes a deactivated worker again, to show that its task stays ended even so.
        worker.Owner.IsActive = true;
        host.Step(3);

        Assert.True(task.IsDone);
        // The innermost block finishes first, still in frame 1. A resumed body would add a line
        // with a later frame.
        Assert.Equal(["inner 1", "outer 1"], trace);
        Assert.Equal(how == "throw" ? 1 : 0, host.Errors.Count);

        IEnumerator Body()
        {
            yield return null;
            if (how == "throw")
                throw new InvalidOperationException();
            if (how == "stop from inside")
                task!.Stop();

            yield return null;
            Mark("resumed");
        }
    }

    private IEnumerator Guarded(string name, IEnumerator steps)
    {
        try
        {
            // The finally block runs on an early end only if the iterator is disposed, so its mark
            // proves that the engine does this at every level.
            yield return steps;
        }
        finally
        {
            Mark(name);
        }
    }

    private void Mark(string what) => trace.Add($"{what} {Time.Frame}");

    private sealed class Worker : Component;
}
