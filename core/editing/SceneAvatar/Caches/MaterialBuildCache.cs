using Kelvo.Engine.Drawing;
using KelvoCore.Common.ScriptableObjects;

namespace KelvoCore.ModelIR.Builder.Scene;

/// <summary>One engine material, which is updated in place for as long as its cache id stays.</summary>
public sealed class MaterialBuildCache(RenderMaterial material, ShaderLibrary.Entry shaderEntry)
{
    public RenderMaterial CachedMaterial => material;

    public ShaderLibrary.Entry ShaderEntry => shaderEntry;

    public long Revision { get; set; } = BuildCache.NeverBuilt;

    public void Destroy() => material.Destroy();
}
