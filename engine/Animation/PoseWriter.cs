using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Animation;

/// <summary>Mixes an animator's layers channel by channel and writes what they drive to bones, face and properties.</summary>
internal sealed class PoseWriter(SceneObject root, Channel[] channels)
{
    private readonly PropertySlot[] properties = new PropertySlot[channels.Length];
    private readonly bool[] wasDriven = new bool[channels.Length];
    private ExpressionSet? face;
    private bool hasLookedForFace;

    /// <summary>Has the next <see cref="Write"/> look again for what was missing.</summary>
    public void Retry()
    {
        hasLookedForFace = face.Exists();
        foreach (ref var property in properties.AsSpan())
            property.WasLookedFor = property.Target is not null;
    }

    /// <summary>Writes properties and face, and fills in the body's pose.</summary>
    /// <returns>Whether the body is driven, or has been until now.</returns>
    public bool Write(LayerPlayer[] layers, Span<Quaternion> rotations, ref Vector3 hipsOffset)
    {
        var (movesBody, movesFace) = (false, false);
        for (var slot = 0; slot < channels.Length; slot++)
        {
            var channel = channels[slot];
            var value = channel is PropertyChannel property ? Undriven(slot, property) : channel.Rest;
            var isDriven = false;
            foreach (var layer in layers)
                layer.Mix(channel, slot, ref value, ref isDriven);

            // What is let go is written once more, so that a fade ends exactly where it was heading.
            var isWritten = isDriven || wasDriven[slot];
            wasDriven[slot] = isDriven;
            switch (channel)
            {
                case PropertyChannel when isDriven && properties[slot].Target is { IsAlive: true } target:
                    target.Value = value;
                    break;
                case BoneChannel bone when isWritten:
                    rotations[(int)bone.Bone] = value.AsQuaternion();
                    movesBody = true;
                    break;
                case HipsChannel when isWritten:
                    hipsOffset = value.AsVector3();
                    movesBody = true;
                    break;
                case ExpressionChannel expression when isWritten:
                    Face()?.SetWeight(expression.Expression, value.X);
                    movesFace = true;
                    break;
            }
        }

        if (movesFace || movesBody)
            Face()?.Apply();

        return movesBody;
    }

    private ExpressionSet? Face()
    {
        if (hasLookedForFace && face is not { IsAlive: false })
            return face;

        // The controller before this one may have left expressions on that no clip here names.
        face = root.GetComponentInTree<ExpressionSet>(includeInactive: true);
        hasLookedForFace = true;
        face?.ClearWeights();
        return face;
    }

    /// <summary>The value that the property had before clips took it over, which is where fades start from.</summary>
    private Vector4 Undriven(int slot, PropertyChannel channel)
    {
        ref var property = ref properties[slot];
        var isNew = !property.WasLookedFor || property.Target is { IsAlive: false };
        if (isNew)
        {
            property.Target = PropertyTarget.Find(root, channel);
            property.WasLookedFor = true;
        }

        if ((isNew || !wasDriven[slot]) && property.Target is { } target)
            property.Undriven = target.Value;

        return property.Undriven;
    }

    private record struct PropertySlot(PropertyTarget? Target, bool WasLookedFor, Vector4 Undriven);
}
