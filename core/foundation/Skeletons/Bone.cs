namespace KelvoCore.Common.Types;

/// <summary>A named bone that owns its subtree. Ids are unique among siblings, but may repeat elsewhere in the tree.</summary>
public sealed class Bone : IProtobufConvertibleObject<Pb.Bone>
{
    public string Id { get; set; } = "";
    public Transform Transform { get; set; }
    public OrderedDictionary<string, Bone> Children { get; set; } = [];

    public void AddChild(Bone child) => Children.Add(child.Id, child);

    /// <summary>Whether a direct child has this id.</summary>
    public bool Contains(string id) => Children.ContainsKey(id);

    /// <summary>The first bone of that id, depth first and beginning with this one.</summary>
    public Bone? GetBone(string? id)
    {
        if (Id == id)
            return this;

        foreach (var child in Children.Values)
        {
            if (child.GetBone(id) is { } found)
                return found;
        }

        return null;
    }

    public Bone CloneDeep()
    {
        var clone = new Bone { Id = Id, Transform = Transform };
        foreach (var (key, child) in Children)
            clone.Children.Add(key, child.CloneDeep());

        return clone;
    }

    public Pb.Bone ToProtobuf() => new()
    {
        Name = Id, Transform = Transform.ToProtobuf(), Children = { Children.Values.Select(child => child.ToProtobuf()) },
    };

    public void FromProtobuf(Pb.Bone serialized)
    {
        Id = serialized.Name;
        Transform = Read<Transform, Pb.Transform>(Required(serialized.Transform, "Bone.transform"));
        Children = [];
        foreach (var child in serialized.Children)
            AddChild(Read<Bone, Pb.Bone>(child));
    }
}
