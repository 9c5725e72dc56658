/*
 * Checks how steps with success and error callbacks are run one after another, and where an
 * exception goes depending on who throws it. The tests write fetches, steps and callbacks into one
 * list and compare its order.
 */
using KelvoCore.Common;

namespace KelvoCore.Tests.Foundation;

public sealed class CallbackCombinatorTests
{
    private readonly List<string> events = [];

    [Fact]
    public void Each_step_waits_for_the_one_before_and_the_first_failure_ends_the_run()
    {
        (Action Succeed, Action<Exception> Fail) pending = (() => { }, _ => { });
        // The step merely stores its callbacks, so the run stands still until the test calls one
        // of them.
        CallbackCombinatorUtil.ExecuteSequentiallyWithIndexAsync(
            Letters(),
            (index, letter, succeed, fail) =>
            {
                events.Add($"{index}{letter}");
                pending = (succeed, fail);
            },
            () => events.Add("success"), Record("error"), Record("unhandled"));
        // The second letter has not been fetched yet: items are drawn one at a time, not up front.
        Assert.Equal(["fetch", "0a"], events);

        pending.Succeed();
        // By now pending holds the callbacks of step 1, because succeeding ran that step at once.
        // Its failure means "c" is never fetched, and the source is disposed before the error is
        // reported.
        pending.Fail(new IOException("lost"));

        Assert.Equal(["fetch", "0a", "fetch", "1b", "dispose", "error lost"], events);
    }

    [Theory]
    [InlineData(true, "unhandled onSuccess")]
    [InlineData(false, "unhandled onError")]
    public void What_a_final_callback_throws_goes_to_the_third_alone(bool succeeds, string expected)
    {
        CallbackCombinatorUtil.ExecuteActionsSequentiallyAsync(
            [(succeed, fail) => (succeeds ? succeed : () => fail(new IOException()))()],
            () => throw new IOException("onSuccess"), _ => throw new IOException("onError"), Record("unhandled"));

        // An exception from onSuccess must not come back as a call to onError.
        Assert.Equal([expected], events);
    }

    [Fact]
    public void What_a_step_throws_goes_to_the_caller()
    {
        // A step that throws, rather than calling fail, is treated as a mistake of the caller, and
        // no callback hears of it.
        Assert.Throws<IOException>(() => CallbackCombinatorUtil.ExecuteSequentiallyAsync(
            [1], (_, _, _) => throw new IOException(), () => events.Add("success"), Record("error"), Record("unhandled")));

        Assert.Empty(events);
    }

    private Action<Exception> Record(string kind) => exception => events.Add($"{kind} {exception.Message}");

    private IEnumerable<char> Letters()
    {
        try
        {
            foreach (var letter in "abc")
            {
                events.Add("fetch");
                yield return letter;
            }
        }
        finally
        {
            events.Add("dispose");
        }
    }
}
