/*
 * Checks the helpers that pack coroutine steps into frames and that clear or search a scene
 * object's hierarchy.
 */
using System.Collections;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using KelvoCore.Common.Engine;

namespace KelvoCore.Tests.Foundation;

public sealed class SceneHelperTests
{
    [Fact]
    public void Quick_steps_share_a_frame_until_one_asks_to_wait()
    {
        // The first two nulls run on within the frame, "wait" is passed out, and the last two
        // nulls finish without another yield, so the caller sees a single value.
        var task = CoroutineUtil.ScheduleGreedilyWithTimeQuantum(
            new[] { null, null, "wait", null, null }.GetEnumerator(), 60_000);

        Assert.Equal(["wait"], Frames(task));
    }

    [Fact]
    public void Steps_that_overrun_the_budget_run_one_a_frame()
    {
        Assert.Equal([null, null], Frames(CoroutineUtil.ScheduleGreedilyWithTimeQuantum(Slow(), 0)));

        static IEnumerator Slow()
        {
            for (var step = 0; step < 2; step++)
            {
                // Sleeping makes each step outlast the budget of 0, so each null is passed on as a
                // frame.
                Thread.Sleep(3);
                yield return null;
            }
        }
    }

    [Fact]
    public void Clearing_an_object_keeps_its_transform_and_the_children_that_were_not_chosen()
    {
        using var host = new TestHost();
        var root = new SceneObject("root");
        root.AddComponent<MeshRenderer>();
        var children = Array.ConvertAll(["old", "old", "kept"], name => new SceneObject(name, root));
        // It bears the chosen name but sits under a kept child, so it survives: the filter is
        // asked about direct children only.
        var grandchild = new SceneObject("old", children[2]);

        TransformUtil.DestroyImmediateAllComponents(root);
        TransformUtil.DestroyImmediateAllChildren(root, child => child.Name == "old");

        Assert.Equal([root.Transform], root.Components);
        Assert.Same(grandchild, TransformUtil.FindRecursive(root, "old"));
        Assert.Null(TransformUtil.FindRecursive(children[0], "old"));
    }

    private static IEnumerable<object?> Frames(IEnumerator task)
    {
        while (task.MoveNext())
            yield return task.Current;
    }
}
