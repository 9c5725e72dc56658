using KelvoCore.Common;

namespace KelvoCore.ModelGraph;

// The typed ids of the graph's nodes. Two ids are equal only when they are of the very same class.

/// <summary>Marks the id of a node whose content a plug-in computes.</summary>
public interface IProceduralObjectId;

public abstract class MeshId(string value) : PrimitiveWrapper<string>(value);
public sealed class ConcreteMeshId(string value) : MeshId(value);
public sealed class ProceduralMeshId(string value) : MeshId(value), IProceduralObjectId;

public abstract class SkeletonId(string value) : PrimitiveWrapper<string>(value);
public sealed class ConcreteSkeletonId(string value) : SkeletonId(value);
public sealed class ProceduralSkeletonId(string value) : SkeletonId(value), IProceduralObjectId;

public abstract class TextureId(string value) : PrimitiveWrapper<string>(value);
public sealed class ConcreteTextureId(string value) : TextureId(value);
public sealed class ProceduralTextureId(string value) : TextureId(value), IProceduralObjectId;

public sealed class ConcretePartId(string value) : PrimitiveWrapper<string>(value);
public sealed class PartSetId(string value) : PrimitiveWrapper<string>(value);
public sealed class MaterialId(string value) : PrimitiveWrapper<string>(value);
public sealed class ObjectSetId(string value) : PrimitiveWrapper<string>(value);
public sealed class PluginInstanceId(string value) : PrimitiveWrapper<string>(value);

/// <summary>Makes the values of node ids and cache ids.</summary>
internal static class UniqueId
{
    public static string Next() => Guid.NewGuid().ToString("N");
}
