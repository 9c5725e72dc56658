/*
 * Wraps plain strings in separate classes, so that the compiler rejects a key of one kind where
 * another is expected.
 */
using KelvoCore.Common;

namespace KelvoCore.ModelGraph;

// The typed names that assets and plug-ins give to things in the graph.

public sealed class PartCategory(string value) : PrimitiveWrapper<string>(value);
public sealed class ShaderId(string value) : PrimitiveWrapper<string>(value);

/// <summary>
/// The key's class picks the overload of ObjectSet.Set and with it the dictionary, so a colour and
/// a float may both be named "x" and stay two entries.
/// </summary>
public abstract class ObjectSetKey(string value) : PrimitiveWrapper<string>(value);
public sealed class ObjectSetColorKey(string value) : ObjectSetKey(value);
public sealed class ObjectSetFloatKey(string value) : ObjectSetKey(value);
public sealed class ObjectSetMatrixKey(string value) : ObjectSetKey(value);
public sealed class ObjectSetTextureKey(string value) : ObjectSetKey(value);
public sealed class ObjectSetVectorKey(string value) : ObjectSetKey(value);

public sealed class PluginId(string value) : PrimitiveWrapper<string>(value);
public sealed class PluginInputKey(string value) : PrimitiveWrapper<string>(value);

/// <summary>
/// The subclass tells which outputs to search: ProceduralMesh takes a mesh key and looks it up in
/// its producer's MeshOutputs.
/// </summary>
public abstract class PluginOutputKey(string value) : PrimitiveWrapper<string>(value);
public sealed class PluginTextureOutputKey(string value) : PluginOutputKey(value);
public sealed class PluginMeshOutputKey(string value) : PluginOutputKey(value);
public sealed class PluginSkeletonOutputKey(string value) : PluginOutputKey(value);
