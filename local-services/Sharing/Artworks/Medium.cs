namespace Kelvo.LocalServices.Rows;

/// <summary>One picture of an artwork. It is uploaded first, and then taken into one artwork.</summary>
public sealed class Medium
{
    public required string Id { get; init; }

    public required string PictureId { get; init; }

    public required string ModelIdsJson { private get; init; }

    /// <summary>The models in the picture, as its owner named them: some may be private, or unknown.</summary>
    public IReadOnlyList<string> ModelIds => Fields.Texts(ModelIdsJson);
}
