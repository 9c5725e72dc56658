using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Persistency.State;

/// <summary>How a record refuses content that the program could not work with.</summary>
internal static class Rule
{
    public static void Require([DoesNotReturnIf(false)] bool holds, string fault)
    {
        if (!holds)
            throw new InvalidDataException(fault);
    }
}
