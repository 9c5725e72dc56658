using System.Text.Json;

namespace Kelvo.LocalServices.Rows;

/// <summary>One uploaded VRM file of a model. It never changes.</summary>
public sealed class ModelVersion
{
    public required string Id { get; init; }

    public required string ModelId { get; init; }

    public long Size { get; init; }

    public long CreatedAt { get; init; }

    /// <summary>The uploading program has asked that only the owner gets the file from the site.</summary>
    public bool IsDownloadProtected { get; init; }

    public required string FactsJson { private get; init; }

    public VrmFacts Facts => JsonSerializer.Deserialize<VrmFacts>(FactsJson)!;

    public required string AttachedItemsJson { private get; init; }

    /// <inheritdoc cref="VendorNotes.AttachedItems"/>
    public IReadOnlyList<string> AttachedItems => JsonSerializer.Deserialize<string[]>(AttachedItemsJson)!;

    public required string VendorTermsJson { private get; init; }

    /// <summary>The terms that the uploading program has fixed, and <see cref="TermsOfUse.NotSet"/> for the others.</summary>
    public IReadOnlyDictionary<string, string> VendorTerms => TermsOfUse.Complete(VendorTermsJson);
}
