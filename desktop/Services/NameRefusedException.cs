namespace Kelvo.Desktop;

/// <summary>Why nobody can sign in under a name.</summary>
public enum NameFault
{
    Empty,
    TooLong,
    Unprintable,
    Reserved,
}

/// <summary>The services take no account of this name, but another name may do.</summary>
public sealed class NameRefusedException(NameFault fault) : Exception($"The services refused the name: {fault}.")
{
    public NameFault Fault => fault;
}
