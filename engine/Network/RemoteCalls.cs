using System.Reflection;

namespace Kelvo.Engine.Network;

/// <summary>
/// Marks a method of a component that the object's owner may run on every client; no other method can be reached. It takes
/// texts, integers, floats and flags, whose values it must check, and may end with a <see cref="CallInfo"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute : Attribute;

/// <summary>Tells a remote call's receiver where it came from. The default stands for a direct call.</summary>
public readonly record struct CallInfo(NetworkView? View);

/// <summary>Turns a call by name into a message, and a message into the call of a marked method.</summary>
internal static class RemoteCalls
{
    private static readonly Dictionary<Type, MethodInfo[]> Marked = [];

    public static byte[] Write(string method, ReadOnlySpan<object> arguments)
    {
        var writer = new ValueWriter();
        writer.Write(method);
        foreach (var argument in arguments)
        {
            switch (argument)
            {
                case string text:
                    writer.Write(text);
                    break;
                case int number:
                    writer.Write(number);
                    break;
                case float number:
                    writer.Write(number);
                    break;
                case bool flag:
                    writer.Write(flag);
                    break;
                default:
                    throw new ArgumentException($"An argument of {method} is no text, integer, float or flag.");
            }
        }

        return writer.Finish();
    }

    public static void Run(NetworkView view, ValueReader message)
    {
        var name = message.ReadText();
        var arguments = new List<object>();
        while (!message.IsAtEnd)
            arguments.Add(message.ReadAny());

        foreach (var component in view.Owner.Components)
        {
            foreach (var method in MarkedOf(component.GetType()))
            {
                if (method.Name != name || Fit(method, arguments, new CallInfo(view)) is not { } fitted)
                    continue;

                method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, fitted, null);
                return;
            }
        }

        throw new InvalidDataException($"{view.Owner} has no remote call \"{name?.CutTo(64)}\" with such arguments.");
    }

    private static object[]? Fit(MethodInfo method, List<object> arguments, CallInfo info)
    {
        var types = method.GetParameters().Select(parameter => parameter.ParameterType).ToList();
        object[] fitted = types.LastOrDefault() == typeof(CallInfo) ? [.. arguments, info] : [.. arguments];
        return fitted.Select(argument => argument.GetType()).SequenceEqual(types) ? fitted : null;
    }

    private static MethodInfo[] MarkedOf(Type type) => Marked.TryGetValue(type, out var known) ? known : Marked[type] =
    [
        .. type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(method => method.IsDefined(typeof(RemoteCallAttribute))),
    ];
}
