namespace Kelvo.LocalServices;

/// <summary>Allows each key a number of attempts in the five minutes from its first.</summary>
internal sealed class GuessLimit(TimeProvider clock, int allowed)
{
    private static readonly TimeSpan Window = TimeSpan.FromMinutes(5);

    private readonly Dictionary<string, (DateTimeOffset Until, int Count)> attempts = [];

    /// <summary>Counts an attempt before it is made, so that many at the same time gain nothing.</summary>
    public bool TryCount(string key)
    {
        lock (attempts)
        {
            var now = clock.GetUtcNow();
            foreach (var (stale, _) in attempts.Where(pair => pair.Value.Until <= now))
                attempts.Remove(stale);

            var (until, count) = attempts.GetValueOrDefault(key, (now + Window, 0));
            attempts[key] = (until, count + 1);
            return count < allowed;
        }
    }

    /// <summary>Takes back an attempt that was right. The wrong ones before it still count.</summary>
    public void TakeBack(string key)
    {
        lock (attempts)
        {
            if (attempts.TryGetValue(key, out var made))
                attempts[key] = made with { Count = made.Count - 1 };
        }
    }
}
