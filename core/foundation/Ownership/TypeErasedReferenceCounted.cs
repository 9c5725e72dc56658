using Kelvo.Engine;

namespace KelvoCore.Common;

/// <summary>
/// The count of owners of one engine resource, for the main thread only. The deleter runs when the last owner lets go,
/// or, posted to the creating thread, when the counter is collected although shares are left.
/// </summary>
public sealed class TypeErasedReferenceCounted
{
    private readonly SynchronizationContext? synchronizationContext = SynchronizationContext.Current;
    private readonly Type bodyType;
    private readonly Action<object> deleter;
    private int referenceCount = 1;
    private object? body;

    public TypeErasedReferenceCounted(object body, Action<object> deleter)
    {
        ArgumentNullException.ThrowIfNull(body);
        this.body = body;
        this.deleter = deleter;
        bodyType = body.GetType();
    }

    // An owner that was collected together with this counter may post its own decrement. Both act on this object,
    // so whichever comes second finds the body gone, and the deleter runs once.
    ~TypeErasedReferenceCounted()
    {
        var leaked = referenceCount;
        if (IsValid)
            synchronizationContext?.Post(_ => DeleteLeaked(leaked), null);
    }

    /// <summary>Whether resources that are collected with shares left are logged.</summary>
    public static bool ErrorReporting { get; set; }

    public bool IsValid => referenceCount > 0 && body is not null;

    public object Body => IsValid
        ? body!
        : throw new InvalidOperationException($"{bodyType} is already disposed with {referenceCount} references");

    public void IncrementReferenceCount()
    {
        ThrowIfReleased();
        referenceCount++;
    }

    public void DecrementReferenceCount()
    {
        ThrowIfReleased();
        if (--referenceCount == 0)
            DeleteOnce();
    }

    private void ThrowIfReleased()
    {
        if (referenceCount < 1)
            throw new InvalidOperationException(Describe("already released", referenceCount));
    }

    private void DeleteLeaked(int leaked)
    {
        if (ErrorReporting)
            Log.Exception(new InvalidOperationException(Describe("is not disposed", leaked)));

        DeleteOnce();
    }

    private void DeleteOnce()
    {
        if (body is not { } doomed)
            return;

        body = null;
        Callback.Run(doomed, deleter);
    }

    private string Describe(string state, int count) => $"{bodyType} {state} with {count} references\nstacktrace on creation\n";
}
