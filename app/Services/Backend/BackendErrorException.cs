namespace Kelvo.Backend;

/// <summary>Carries an error of the back-end to callbacks that take exceptions.</summary>
public sealed class BackendErrorException(BackendError error) : Exception(error.Message)
{
    public readonly BackendError error = error;
}
