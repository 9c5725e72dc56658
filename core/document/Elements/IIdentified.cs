namespace KelvoCore.Common.SpecificTypes;

/// <summary>Something that other elements name by its id, which is also its key in the map that holds it.</summary>
public interface IIdentified
{
    string Id { get; }
}
