namespace KelvoCore.Common;

/// <summary>A typed handle to a shared engine resource. It starts with one share; copying or casting it takes none.</summary>
public sealed class ReferenceCounted<T> where T : class
{
    private readonly TypeErasedReferenceCounted typeErased;

    public ReferenceCounted(T body, Action<object> deleter) : this(new TypeErasedReferenceCounted(body, deleter))
    {
    }

    private ReferenceCounted(TypeErasedReferenceCounted typeErased) => this.typeErased = typeErased;

    public bool IsValid => typeErased.IsValid;

    public T Body => typeErased.Body as T
        ?? throw new InvalidOperationException($"Broken type, expected: {typeof(T)}, actual: {typeErased.Body.GetType()}");

    public void IncrementReferenceCount() => typeErased.IncrementReferenceCount();

    public void DecrementReferenceCount() => typeErased.DecrementReferenceCount();

    /// <summary>A handle of a base type that shares this one's count.</summary>
    public ReferenceCounted<S> Cast<S>() where S : class => typeof(S).IsAssignableFrom(typeof(T))
        ? new ReferenceCounted<S>(typeErased)
        : throw new InvalidCastException($"Cannot cast {typeof(T)} to {typeof(S)}");
}
