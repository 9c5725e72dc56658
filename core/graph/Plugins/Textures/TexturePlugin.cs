using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using KelvoCore.ModelGraph;

namespace KelvoCore.Plugin;

/// <summary>
/// One layer of a texture: it waits for its input textures, and draws on the GPU whenever they or its parameters change.
/// </summary>
public abstract class TexturePlugin : IPluginImplementation
{
    public static readonly PluginInputKey BaseTextureInputKey = new("Base");
    public static readonly PluginTextureOutputKey TextureOutputKey = new("Output");

    private static readonly Dictionary<string, RenderMaterial> SharedMaterials = [];

    private readonly string name;
    private readonly PluginInputKey[] inputKeys;
    private readonly int? fixedSize;
    private readonly RenderTarget target;
    private readonly PluginTextureOutput output = new();

    /// <param name="fixedSize">The output's width and height; without it, those of the layer below.</param>
    private protected TexturePlugin(string name, PluginInputKey[] inputKeys, int? fixedSize = null)
    {
        this.name = name;
        this.inputKeys = inputKeys;
        this.fixedSize = fixedSize;
        target = new RenderTarget(name, fixedSize ?? 1, fixedSize ?? 1);
    }

    /// <summary>The input that takes the layer below, then that of the plug-in's own image, if it has one.</summary>
    public IReadOnlyList<PluginInputKey> InputKeys => inputKeys;

    public void Initialize(PluginImplementationArgs args)
    {
        foreach (var key in inputKeys)
            args.Inputs.Add(key, new PluginInput());

        args.TextureOutputs.Add(TextureOutputKey, output);
        Publish();
    }

    public bool Update(PluginImplementationArgs args, bool sync)
    {
        // Every input is asked for before any is missed, so that they load side by side.
        var nodes = Array.ConvertAll(inputKeys, key => Fetch(args, key, sync));
        if (Array.Exists(nodes, static node => node is null))
            return false;

        if (!args.NeedsUpdate && !Array.Exists(nodes, static node => node!.NeedsUpdateDependents))
            return true;

        var inputs = Array.ConvertAll(nodes, static node => node!.TextureBody!.Body);
        var destination = target.OfSize(fixedSize ?? inputs[0].Width, fixedSize ?? inputs[0].Height);

        // A layered texture takes the place of its image in materials, so it has to tile as that does.
        destination.Wrap = inputs[0].Wrap;
        destination.Filter = inputs[0].Filter;
        Publish();
        Draw(inputs, destination);
        args.NotifyUpdated();
        return true;
    }

    public virtual void Dispose() => target.Dispose();

    /// <summary>
    /// Fills <paramref name="destination"/> from <paramref name="inputs"/>, which are in the order of their keys.
    /// </summary>
    protected abstract void Draw(GpuTexture[] inputs, RenderTexture destination);

    /// <summary>
    /// The one material of a built-in shader that all plug-ins share: each sets it up completely before it draws.
    /// </summary>
    protected static RenderMaterial SharedMaterial(string shader)
    {
        var path = $"KelvoCore/Plugins/{shader}/{shader}";
        return SharedMaterials.GetValueOrDefault(path).OrNull() ?? (SharedMaterials[path] = new RenderMaterial(path));
    }

    /// <summary>An area as the shaders take it: its minimum and its maximum corner.</summary>
    protected static Vector4 Corners(Rect area) => new(area.X, area.Y, area.XMax, area.YMax);

    private ITexture? Fetch(PluginImplementationArgs args, PluginInputKey key, bool sync)
    {
        var reference = args.Inputs[key].Reference;
        if (reference is not TextureId)
            Log.Warning(reference is null ? $"No input for {name}Plugin" : $"Invalid type input for {name}Plugin");

        var wrapper = args.Project.GetTexture(reference as TextureId);
        if (sync)
            return wrapper.GetSync();

        wrapper.GetAsync(out var node);
        return node;
    }

    private void Publish()
    {
        output.OutputTexture = target.Texture.Cast<GpuTexture>();
        output.NeedsUpdateDependents = true;
    }
}
