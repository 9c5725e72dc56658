using System.Diagnostics;
using System.Reflection;

namespace Kelvo.Bench;

/// <summary>Starts this program again, for one measure or for one static method.</summary>
internal static class FreshProcess
{
    private const string CallOption = "--call";

    public static bool Succeeds(string measure)
    {
        using var process = Process.Start(With(measure))!;
        process.WaitForExit();
        return process.ExitCode == 0;
    }

    public static ProcessStartInfo Calling(Action method) =>
        With(CallOption, method.Method.DeclaringType!.FullName!, method.Method.Name);

    /// <summary>The other end of <see cref="Calling"/>; false for any other command line.</summary>
    public static bool TryCall(string[] arguments)
    {
        if (arguments is not [CallOption, var type, var method])
            return false;

        Type.GetType(type)!.GetMethod(method, BindingFlags.Static | BindingFlags.NonPublic)!.Invoke(null, null);
        return true;
    }

    private static ProcessStartInfo With(params string[] arguments) =>
        new("dotnet", [typeof(FreshProcess).Assembly.Location, .. arguments]);
}
