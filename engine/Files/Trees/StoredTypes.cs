using System.Reflection;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Files;

/// <summary>What the writer and the reader of a <see cref="TreeFile"/> agree on about classes.</summary>
internal static class StoredTypes
{
    private static Dictionary<string, Type> classes = [];

    /// <summary>Files are downloaded, so a name is looked up among the program's own classes and loads no code.</summary>
    public static T New<T>(string className, string what)
    {
        if (!classes.ContainsKey(className))
            classes = FindClasses();

        return classes.TryGetValue(className, out var type) && type.IsSubclassOf(typeof(T))
            ? (T)Blank(type)
            : throw new InvalidDataException($"\"{className}\" is no {what}.");
    }

    public static object Blank(Type type) => Activator.CreateInstance(type, nonPublic: true)!;

    public static bool CanBeNamed(Type type) =>
        type is { IsAbstract: false, IsGenericType: false }
        && (type.IsSubclassOf(typeof(Component)) || type.IsSubclassOf(typeof(DataAsset)))
        && type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []) is not null;

    public static bool IsScalar(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string);

    public static bool IsLayerMask(PropertyInfo setting) => setting.GetCustomAttribute<SettingAttribute>()!.IsLayerMask;

    /// <summary>The type of an array's or a list's elements; null for anything else.</summary>
    public static Type? ElementOf(Type type) => type.IsSZArray
        ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GenericTypeArguments[0] : null;

    /// <summary>A structure's fields; that behind a property goes by the property's name.</summary>
    public static IEnumerable<(string Name, FieldInfo Field)> FieldsOf(Type structure) =>
        structure.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .OrderBy(field => field.MetadataToken)
            .Select(field => (field.Name.TrimStart('<').Split('>')[0], field));

    private static Dictionary<string, Type> FindClasses()
    {
        var engine = typeof(Component).Assembly;
        return AppDomain.CurrentDomain.GetAssemblies()
            .Where(assembly => assembly == engine
                || assembly.GetReferencedAssemblies().Any(used => used.FullName == engine.FullName))
            .SelectMany(assembly => assembly.GetTypes())
            .Where(CanBeNamed)
            .DistinctBy(type => type.FullName)
            .ToDictionary(type => type.FullName!);
    }
}
