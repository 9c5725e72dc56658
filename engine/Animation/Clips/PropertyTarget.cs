/*
 * Ties a clip's property channel to a live object, so that sampled values reach it as a Vector4
 * whatever the property's type. Find resolves the path, the component and the property by
 * reflection, and Access wraps the getter and setter in delegates that convert to and from
 * Vector4. From then on Value goes through those delegates, and IsAlive follows the owner.
 */
using System.Reflection;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Animation;

/// <summary>
/// The property that a <see cref="PropertyChannel"/> has found below one animator; only finding it uses reflection.
/// </summary>
internal sealed class PropertyTarget
{
    private readonly EngineObject owner;
    private readonly Func<Vector4> read;
    private readonly Action<Vector4> write;
    private readonly int? element;

    private PropertyTarget(EngineObject owner, (Func<Vector4> Read, Action<Vector4> Write) access, int? element)
    {
        this.owner = owner;
        read = access.Read;
        write = access.Write;
        this.element = element;
    }

    public bool IsAlive => owner.IsAlive;

    /// <summary>
    /// With an element, its number travels in X, and a write reads the whole property first so that
    /// the others survive: element 1 set to 5 turns (1, 2, 3) into (1, 5, 3).
    /// </summary>
    public Vector4 Value
    {
        get => element is { } index ? new Vector4(read()[index], 0, 0, 0) : read();
        set => write(element is { } index ? read().WithElement(index, value.X) : value);
    }

    /// <summary>Null where the child or its component is not there, which one controller for many elements must allow.</summary>
    public static PropertyTarget? Find(SceneObject root, PropertyChannel channel)
    {
        var child = root.FindPath(channel.Path);
        EngineObject? owner =
            channel.Component is { } name ? child?.Components.FirstOrDefault(found => IsA(found.GetType(), name)) : child;
        if (owner is null)
            return null;

        if (owner.GetType().GetProperty(channel.Property) is { CanRead: true, CanWrite: true } property
            && Access(owner, property) is { } access)
            return new PropertyTarget(owner, access, channel.Element);

        Log.Error($"{owner} has no number, flag, vector or colour \"{channel.Property}\" that a clip could set.");
        return null;
    }

    private static bool IsA(Type? type, string name) => type is not null && (type.Name == name || IsA(type.BaseType, name));

    private static (Func<Vector4>, Action<Vector4>)? Access(object owner, PropertyInfo property)
    {
        // The type must match exactly, so an int property gives null here, which Find logs as an
        // error. A flag is on for anything above 0, so a blend from off to on switches it as soon
        // as the share leaves 0.
        return As<float>(static value => new Vector4(value, 0, 0, 0), static value => value.X)
            ?? As<bool>(static value => value ? Vector4.UnitX : Vector4.Zero, static value => value.X > 0)
            ?? As<Vector2>(static value => value.AsVector4(), static value => value.AsVector2())
            ?? As<Vector3>(static value => value.AsVector4(), static value => value.AsVector3())
            ?? As<Vector4>(static value => value, static value => value)
            ?? As<Color>(static value => value.ToVector(), Color.FromVector);

        (Func<Vector4>, Action<Vector4>)? As<T>(Func<T, Vector4> pack, Func<Vector4, T> unpack) where T : IEquatable<T>
        {
            if (property.PropertyType != typeof(T))
                return null;

            var (get, set) =
                (property.GetMethod!.CreateDelegate<Func<T>>(owner), property.SetMethod!.CreateDelegate<Action<T>>(owner));
            return (() => pack(get()), Write);

            void Write(Vector4 packed)
            {
                // An equal value is not set again, which spares the setter's side effects while a
                // track stands still.
                if (unpack(packed) is var value && !value.Equals(get()))
                    set(value);
            }
        }
    }
}
