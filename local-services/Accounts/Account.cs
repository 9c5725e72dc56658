namespace Kelvo.LocalServices.Rows;

/// <summary>Somebody who has signed in.</summary>
public sealed class Account
{
    public required string Id { get; init; }

    /// <summary>As it was spelled at the first sign-in.</summary>
    public required string Name { get; init; }

    /// <summary>The number by which the site's addresses and exported files name the account.</summary>
    public required string MakerId { get; init; }

    /// <summary>The hash of the privacy policy's text as it was last accepted.</summary>
    public required string AcceptedPolicy { get; init; }
}
