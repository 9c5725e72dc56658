namespace Kelvo.LocalServices;

/// <summary>What is to change in a model and in its character. What is null stays as it is.</summary>
public sealed record ModelChange
{
    public string? Name { get; init; }

    public string? Description { get; init; }

    public IncomingFile? Portrait { get; init; }

    public IncomingFile? FullBody { get; init; }

    public string? AgeLimit { get; init; }

    public IReadOnlyList<string>? Tags { get; init; }

    /// <summary>Replaces all of the owner's terms; see <see cref="TermsOfUse.Choices"/>.</summary>
    public IReadOnlyDictionary<string, string>? Terms { get; init; }

    public bool? IsPublished { get; init; }

    public CharacterChange Character { get; init; } = new();
}
