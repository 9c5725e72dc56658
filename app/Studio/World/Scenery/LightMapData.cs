using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>Records, for the tools that make a world, where the renderer of its object lies in the light maps.</summary>
public sealed class LightMapData : Component
{
    [Setting]
    public RendererInfo Info { get; set; } = new();

    public void GetInfo()
    {
        Info.renderer = Owner.GetComponent<Renderer>();
        if (Info.renderer is not { } renderer)
            return;

        Info.lightmapIndex = renderer.LightmapIndex;
        Info.lightmapOffsetScale = renderer.LightmapScaleOffset;
    }

    /// <summary>The place of one renderer in the light maps.</summary>
    public sealed class RendererInfo
    {
        [Setting]
        public Renderer? renderer { get => field.OrNull(); set; }

        [Setting]
        public int lightmapIndex { get; set; }

        /// <summary>The scale in X and Y, and the offset in Z and W.</summary>
        [Setting]
        public Vector4 lightmapOffsetScale { get; set; }
    }
}

/// <summary>The records of several <see cref="LightMapData"/>, as parallel arrays.</summary>
public sealed class LightMapDataContainerObject : DataAsset
{
    [Setting]
    public int[] lightmapIndexes { get; set; } = [];

    [Setting]
    public Vector4[] lightmapOffsetScales { get; set; } = [];
}
