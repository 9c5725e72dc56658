using System.Net;
using System.Net.Sockets;

namespace Kelvo.LocalServices;

/// <summary>Says who may still try a password or make an account. Neither guessing nor shutting others out may pay.</summary>
internal sealed class SignInGuard(ServiceOptions options, Records records)
{
    private const long Year = 365 * 24 * 60 * 60;

    private readonly GuessLimit newAccounts = new(options.Clock, allowed: 50);

    private readonly GuessLimit guessesFromAddress = new(options.Clock, allowed: 50);

    /// <summary>Counts each address by itself, so that nobody can shut out a name's owner with wrong guesses.</summary>
    private readonly GuessLimit guessesAtName = new(options.Clock, allowed: 10);

    /// <summary>
    /// Holds for all addresses together, against somebody who has many. Those from which the name has signed in before pass it.
    /// </summary>
    private readonly GuessLimit allGuessesAtName = new(options.Clock, allowed: 100);

    /// <summary>Counts an attempt before it is made. Null when there have been too many.</summary>
    /// <returns>Call it if the attempt succeeds: a guess then no longer counts, while the wrong ones before it do.</returns>
    public Action? TryCount(string accountId, bool isNew, IPAddress? source)
    {
        var address = KeyOf(source);
        if (isNew)
            return newAccounts.TryCount(address) ? () => Remember(accountId, address) : null;

        List<(GuessLimit Limit, string Key)> guesses = [(guessesFromAddress, address), (guessesAtName, $"{accountId} {address}")];
        if (!IsKnown(accountId, address))
            guesses.Add((allGuessesAtName, accountId));

        if (!guesses.TrueForAll(guess => guess.Limit.TryCount(guess.Key)))
            return null;

        return () =>
        {
            guesses.ForEach(guess => guess.Limit.TakeBack(guess.Key));
            Remember(accountId, address);
        };
    }

    /// <summary>Whoever has one IPv6 address has all that begin with the same 64 bits.</summary>
    private static string KeyOf(IPAddress? source) => source switch
    {
        { IsIPv4MappedToIPv6: true } => $"{source.MapToIPv4()}",
        { AddressFamily: AddressFamily.InterNetworkV6 } => Convert.ToHexString(source.GetAddressBytes(), 0, 8),
        _ => $"{source}",
    };

    private void Remember(string accountId, string address) => records.Database.Execute(
        """
        DELETE FROM KnownAddresses WHERE SignedInAt < @Now - @Year;
        REPLACE INTO KnownAddresses VALUES (@hash, @Now)
        """,
        new { hash = Hash(accountId, address), records.Database.Now, Year });

    private bool IsKnown(string accountId, string address) => records.Database.Find<bool>(
        "SELECT 1 FROM KnownAddresses WHERE Hash = @hash", new { hash = Hash(accountId, address) });

    private string Hash(string accountId, string address) => records.Key.Sign("address", $"{accountId}\n{address}");
}
