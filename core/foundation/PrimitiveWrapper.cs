namespace KelvoCore.Common;

/// <summary>The base of typed ids: two are equal when they are of the very same class and wrap equal values.</summary>
public abstract class PrimitiveWrapper<T>(T val) : IEquatable<PrimitiveWrapper<T>> where T : notnull
{
    // Ids are made once and looked up thousands of times in each update pass.
    private readonly int hashCode = val?.GetHashCode() ?? 0;

    public T Value { get; } = val ?? throw new ArgumentNullException("Null argument for PrimitiveWrapper");

    public static bool operator ==(PrimitiveWrapper<T>? lhs, PrimitiveWrapper<T>? rhs) => lhs?.Equals(rhs) ?? rhs is null;

    public static bool operator !=(PrimitiveWrapper<T>? lhs, PrimitiveWrapper<T>? rhs) => !(lhs == rhs);

    public bool Equals(PrimitiveWrapper<T>? obj) =>
        obj is not null && obj.GetType() == GetType() && EqualityComparer<T>.Default.Equals(Value, obj.Value);

    public override bool Equals(object? obj) => Equals(obj as PrimitiveWrapper<T>);

    public override int GetHashCode() => hashCode;

    public override string ToString() => Value.ToString() ?? "";
}
