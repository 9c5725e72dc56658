namespace Kelvo.Engine.Animation;

/// <summary>One thing that tracks can drive. Channels are equal when they name the same thing.</summary>
internal abstract record Channel
{
    /// <summary>The value where no track says otherwise.</summary>
    public virtual Vector4 Rest => Vector4.Zero;

    public virtual Vector4 Blend(Vector4 from, Vector4 to, float share) => share >= 1 ? to : from + (to - from) * share;

    /// <summary>Reads a track's name; see <see cref="AnimationClip"/> for the forms.</summary>
    public static Channel Parse(string name) => name.Split('.', 2) switch
    {
        _ when name.Contains(':') => PropertyChannel.FromName(name),
        ["hips", "position"] => new HipsChannel(),
        ["expression", var expression] => new ExpressionChannel(expression),
        [var boneName, "rotation"] when HumanBones.TryParse(boneName, out var bone) => new BoneChannel(bone),
        _ => throw new InvalidDataException($"\"{name}\" names no bone, expression or property."),
    };
}

internal sealed record BoneChannel(HumanBone Bone) : Channel
{
    public override Vector4 Rest => Vector4.UnitW;

    public override Vector4 Blend(Vector4 from, Vector4 to, float share) =>
        share >= 1 ? to : Quaternion.Slerp(from.AsQuaternion(), to.AsQuaternion(), share).AsVector4();
}

internal sealed record HipsChannel : Channel;

internal sealed record ExpressionChannel(string Expression) : Channel;

/// <param name="Component">The name of the component's class or of one of its base classes; null for the object itself.</param>
/// <param name="Element">Which number of a vector or colour is driven; null for all.</param>
internal sealed record PropertyChannel(string Path, string? Component, string Property, int? Element) : Channel
{
    public static PropertyChannel FromName(string name)
    {
        var colon = name.LastIndexOf(':');
        return name[(colon + 1)..].Split('.') switch
        {
            [var property] => new(name[..colon], null, property, null),
            [var component, var property] => new(name[..colon], component, property, null),
            [var component, var property, [var letter]] when "XYZWRGBA".IndexOf(letter) is >= 0 and var index =>
                new(name[..colon], component, property, index % 4),
            _ => throw new InvalidDataException($"\"{name}\" is not of the form \"Path:Component.Property\"."),
        };
    }
}
