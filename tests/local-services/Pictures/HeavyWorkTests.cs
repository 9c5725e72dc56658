/*
 * Gives one account five jobs that all wait for a job of another account, so it passes only if
 * that other job finds a place while they hold theirs.
 */
namespace Kelvo.LocalServices.Tests;

public sealed class HeavyWorkTests
{
    [Fact]
    public async Task Shared_services_leave_a_place_beside_one_accounts_many_uploads()
    {
        Assert.SkipWhen(Environment.ProcessorCount < 3, "There is only one place.");
        var work = new HeavyWork(isShared: true);
        using var isFriendDone = new ManualResetEventSlim();
        // Wait gives false after 20 seconds, so a missing place fails the last check and does not
        // hang the test.
        var uploads = Enumerable.Range(0, 5)
            .Select(_ => work.Run("Ada", () => isFriendDone.Wait(TimeSpan.FromSeconds(20)), default)).ToList();
        await work.Run("Bob", () => { isFriendDone.Set(); return true; }, default);
        Assert.All(await Task.WhenAll(uploads), Assert.True);
    }
}
