using System.Collections.Concurrent;

namespace Kelvo.LocalServices;

/// <summary>Says how one set of services runs.</summary>
/// <param name="RecordsFolder">Null for a temporary folder, which goes with the services.</param>
public sealed record ServiceOptions(string ContentFolder, string? RecordsFolder = null)
{
    /// <summary>Shared services ask for passwords; private ones for their key, and answer on loopback only.</summary>
    public bool IsShared { get; init; }

    /// <summary>The loopback port to take if it is free; 0 for any.</summary>
    public int Port { get; init; }

    public string ClientId { get; init; } = "kelvo-desktop";

    public string ClientSecret { get; init; } = "kelvo-desktop-public";

    public string TitleId { get; init; } = "kelvo";

    /// <summary>How much each account of shared services can store.</summary>
    public int AccountMegabytes { get; init; } = 5000;

    /// <summary>What the back-end hands out. Changes show at once.</summary>
    public IDictionary<string, string> TitleData { get; } = new ConcurrentDictionary<string, string>
    {
        ["UpdateRequired"] = "0.0.0",
        ["MaintenanceMode"] = "",
    };

    /// <summary>Every account is asked to accept it again when it changes.</summary>
    public Bilingual PrivacyPolicy { get; init; } = PrivacyText.Default;

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Gets the errors that are the services' own fault, which the caller sees as status 500.</summary>
    public Action<Exception> OnError { get; init; } = Console.Error.WriteLine;

    /// <summary>Takes over what whoever runs the services has set.</summary>
    public ServiceOptions With(IConfiguration settings)
    {
        foreach (var entry in settings.GetSection(nameof(TitleData)).GetChildren())
            TitleData[entry.Key] = entry.Value ?? "";

        return this with
        {
            ClientId = settings[nameof(ClientId)] ?? ClientId,
            ClientSecret = settings[nameof(ClientSecret)] ?? ClientSecret,
            TitleId = settings[nameof(TitleId)] ?? TitleId,
            AccountMegabytes = settings.GetValue(nameof(AccountMegabytes), AccountMegabytes),
        };
    }
}
