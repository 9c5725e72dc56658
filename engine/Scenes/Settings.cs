using System.Collections.Concurrent;
using System.Reflection;

namespace Kelvo.Engine.Scenes;

/// <summary>
/// Marks a property that copies and scene files keep. It holds a plain value, an engine object, an array or list of
/// these, or an object whose own properties are marked.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class SettingAttribute : Attribute
{
    /// <summary>Says that the number is a mask of <see cref="Layers"/>, which a file keeps by their names.</summary>
    public bool IsLayerMask { get; init; }
}

/// <summary>Reads what a class has declared with <see cref="SettingAttribute"/>.</summary>
public static class Settings
{
    private static readonly ConcurrentDictionary<Type, PropertyInfo[]> Declared = new();

    /// <summary>The settings of a class in the order in which they are applied: as declared, the base class's first.</summary>
    public static IReadOnlyList<PropertyInfo> Of(Type type) => Declared.GetOrAdd(type, static type =>
    [
        .. type.BaseType is { } baseType ? Of(baseType) : [],
        .. type.GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .Where(property => property.IsDefined(typeof(SettingAttribute), inherit: false))
            .OrderBy(property => property.MetadataToken),
    ]);
}
