namespace Kelvo.LocalServices.Rows;

/// <summary>A word that is offered to whoever begins to type it.</summary>
public sealed class Tag : Listed
{
    public required string Name { get; init; }
}
