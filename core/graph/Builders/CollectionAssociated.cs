using KelvoCore.Common.SpecificTypes;

namespace KelvoCore.Editing;

/// <summary>An element of the document with the collection that holds it, in which the ids that it names are looked up.</summary>
internal readonly record struct CollectionAssociated<T>(SpecificCollection Collection, T Data);
