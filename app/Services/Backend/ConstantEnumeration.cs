using System.Reflection;

namespace Kelvo.Util;

/// <summary>Lists the constants of a class.</summary>
public static class ConstantEnumeration
{
    /// <summary>The public constants of exactly that type, inherited ones included.</summary>
    public static T[] Enumerate<T>(Type type) =>
    [
        .. type.GetFields(BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy)
            .Where(field => field.IsLiteral && field.FieldType == typeof(T))
            .Select(field => (T)field.GetRawConstantValue()!),
    ];
}
