/*
 * Checks how work gets from other threads to the main one: posted, sent, or as the result of a
 * background job or a load. The test's own thread acts as the main thread, and posted work runs
 * only when it steps the host or calls RunPostedFor.
 */
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Tests.Hosting;

public sealed class MainThreadTests
{
    [Fact]
    public void Posted_work_runs_in_order_in_a_later_frame_and_survives_a_failing_neighbour()
    {
        using var host = new TestHost();
        var ran = new List<int>();
        // Posted first but run last: the inner Post happens during the first step and so waits for
        // the second.
        MainThread.Post(() => MainThread.Post(() => ran.Add(3)));
        MainThread.Post(() => ran.Add(1));
        MainThread.Post(() => throw new InvalidOperationException());
        MainThread.Post(() => ran.Add(2));
        Assert.Empty(ran);

        host.Step();
        Assert.Equal([1, 2], ran);
        host.Step();
        Assert.Equal([1, 2, 3], ran);
        Assert.Single(host.Errors);
    }

    [Fact]
    public void Spare_time_follows_a_chain_of_callbacks_across_threads_and_ends_even_when_the_chain_does_not()
    {
        using var host = new TestHost();
        var links = 0;
        Link();

        // Only one link is under way at a time. A call that ran just what was already posted would
        // add at most one link per round, 1000 in all, so reaching 2000 needs calls that wait for
        // the next link. That the loop goes on at all shows that each call ends in spite of the
        // endless chain.
        for (var round = 0; round < 1000 && links < 2000; round++)
            MainThread.RunPostedFor(TimeSpan.FromMilliseconds(20));

        Assert.InRange(links, 2000, int.MaxValue);
        Assert.Equal(0, Time.Frame);

        void Link() => Background.Run(() => 1, one =>
        {
            links += one;
            Link();
        }, Log.Exception);
    }

    [Fact]
    public void Neither_background_work_nor_a_load_reports_to_a_scene_that_has_ended()
    {
        var hasReported = false;
        using (new TestHost())
        {
            // Of so many, some have posted their result by the time that the last has begun.
            using var begun = new CountdownEvent(100);
            for (var i = 0; i < begun.InitialCount; i++)
                Background.Run(begun.Signal, _ => hasReported = true, Log.Exception);

            begun.Wait(TestContext.Current.CancellationToken);
            AssetBundle.FromBytes("notes", new BundleWriter().AddText("a", "text").ToBytes())
                .LoadAsync("a", _ => hasReported = true);
        }

        Assert.False(hasReported);
    }

    [Fact]
    public void Sent_work_runs_on_the_main_thread_and_its_failure_reaches_the_sender()
    {
        using var host = new TestHost();
        // Send waits for the main thread, so it is called from a task while this thread keeps
        // stepping. The message carries IsCurrent as seen inside the work.
        var sender = Task.Run(() => MainThread.Send(() => throw new InvalidOperationException($"{MainThread.IsCurrent}")));

        host.StepUntil(() => sender.IsCompleted);

        Assert.Equal("True", sender.Exception?.InnerException?.Message);
    }
}
