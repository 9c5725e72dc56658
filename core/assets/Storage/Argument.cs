using System.Runtime.CompilerServices;

namespace KelvoCore.AssetStorage;

/// <summary>The storage's argument checks, as expressions; each error names the argument.</summary>
internal static class Argument
{
    public static string NotBlank(string? value, [CallerArgumentExpression(nameof(value))] string name = "") =>
        string.IsNullOrWhiteSpace(value) ? throw new ArgumentException(name) : value;

    public static T NotNull<T>(T? value, [CallerArgumentExpression(nameof(value))] string name = "") where T : class =>
        value ?? throw new ArgumentNullException(name);
}
