namespace Kelvo.Engine.Drawing;

/// <summary>What a blend shape adds to each vertex at one weight; an absent channel is an empty array.</summary>
public sealed record BlendShapeFrame(float Weight, Vector3[] DeltaVertices, Vector3[] DeltaNormals, Vector3[] DeltaTangents);

/// <summary>A named deformation of a mesh, which passes through its frames as its weight grows from 0.</summary>
public sealed class BlendShape
{
    private readonly List<BlendShapeFrame> frames = [];

    internal BlendShape(string name) => Name = name;

    public string Name { get; }

    /// <summary>The frames are sorted by rising weight.</summary>
    public IReadOnlyList<BlendShapeFrame> Frames => frames;

    /// <summary>How much of a frame shows at <paramref name="weight"/>. Beyond the ends, the nearest stretch goes on.</summary>
    public float ShareOf(int frame, float weight)
    {
        var upper = 0;
        while (upper < frames.Count - 1 && frames[upper].Weight < weight)
            upper++;

        var from = upper > 0 ? frames[upper - 1].Weight : 0;
        var stretch = frames[upper].Weight - from;
        var share = stretch != 0 ? (weight - from) / stretch : weight != 0 ? 1 : 0;
        return frame == upper ? share : frame == upper - 1 ? 1 - share : 0;
    }

    internal void Add(BlendShapeFrame frame) =>
        frames.Insert(frames.FindLastIndex(other => other.Weight <= frame.Weight) + 1, frame);
}
