/*
 * Keeps a stack of texture layers in the graph as a chain in which each plug-in reads the output
 * of the one below. Update runs in each pass: it compares the layers with the existing links,
 * removes all links if the list has changed, then walks upwards to configure, connect and, where
 * needed, create each link. GraphId follows the top of the chain, so it must be read after Update.
 * The layers' images have to be in the image builder before Update runs, as they are only looked
 * up here.
 */
using KelvoCore.Common.SpecificTypes;
using KelvoCore.ModelGraph;
using KelvoCore.Plugin;

namespace KelvoCore.Editing;

/// <summary>
/// The nodes of one texture element: an image, and for each layer a plug-in that draws onto the node before it.
/// </summary>
internal sealed class TextureChain(TextureId image)
{
    // A link is added only once it is fully wired, so whatever a failed pass leaves behind is a shorter chain that works.
    private readonly List<Link> links = [];

    /// <summary>The finished texture.</summary>
    public TextureId GraphId => links.Count > 0 ? links[^1].Output : image;

    /// <summary>The same layers in the same order are patched in place and keep their ids; otherwise all are made anew.</summary>
    public void Update(BuildPass pass, TextureId baseImage, CollectionAssociated<TextureModifier>[] layers)
    {
        var modifiers = layers.Select(static layer => (layer.Data.Id, layer.Data.Type));
        // Ids and types must match in number and order. Going from layers A, B to A, B, C removes
        // both links and makes three. From here on, links is either empty or as long as layers.
        if (!modifiers.SequenceEqual(links.Select(static link => link.Modifier)))
            RemoveLayers(pass.Graph);

        // The field behind GraphId is renewed too, so a chain without layers hands out the current
        // image.
        var below = image = baseImage;
        for (var i = 0; i < layers.Length; i++)
        {
            var modifier = layers[i].Data;
            // The node below always comes first, then the layer's own images in their order. A
            // missing image throws here, before a plug-in is made for this layer.
            TextureId[] inputs = [below, .. modifier.Body.ImageIds.Select(pass.Builders.GraphImageBuilder.GetSpecificGraphId)];
            var plugin = Configure(pass.Graph, layers[i], links.ElementAtOrDefault(i)?.Plugin);
            // Keys and inputs pair up by position, and Zip stops at the shorter list. Known
            // plug-ins are connected again as well, since an image may have a new id while the
            // layer stays the same.
            foreach (var (key, input) in ((TexturePlugin)plugin.PluginImplementation).InputKeys.Zip(inputs))
                plugin.Connect(key, input);

            // True only for a layer that has no link yet; an existing link keeps its output node,
            // and with it the id that others refer to.
            if (i == links.Count)
                links.Add(new Link((modifier.Id, modifier.Type), plugin, AddOutput(pass, plugin)));

            below = links[i].Output;
        }
    }

    /// <summary>
    /// Removes only what this chain created; the base image and the layers' images stay in the
    /// graph. Afterwards GraphId is the image again.
    /// </summary>
    public void RemoveLayers(Graph graph)
    {
        foreach (var link in links)
        {
            graph.ProceduralTextureCollection.Remove(link.Output);
            graph.PluginInstanceCollection.Remove(link.Plugin.Id);
        }

        links.Clear();
    }

    private static ProceduralTextureId AddOutput(BuildPass pass, PluginInstance plugin)
    {
        var output = new ProceduralTexture(new(UniqueId.Next()), pass.Graph, plugin.Id, TexturePlugin.TextureOutputKey);
        return pass.Graph.ProceduralTextureCollection.Add(pass.Info, output);
    }

    /// <summary>Gives the layer's parameters to its plug-in, which is made first if there is none yet.</summary>
    private static PluginInstance Configure(Graph graph, CollectionAssociated<TextureModifier> layer, PluginInstance? existing)
    {
        // Colour ids are resolved in the layer's own collection, because a merged chain can mix
        // layers from the base and from presets.
        var colors = layer.Collection.Common.Colors;
        return layer.Data.Body switch
        {
            ColorOverlayModifier overlay => Set("ColorOverlay", static () => new ColorOverlayPluginImplementation(),
                new ColorOverlayPluginImplementation.Parameters(
                    colors[overlay.OverlayColorId].Value, new(overlay.CompositionMode, overlay.Clipping), overlay.Area)),
            TextureOverlayModifier overlay => Set("TextureOverlay", static () => new TextureOverlayPluginImplementation(),
                new TextureOverlayPluginImplementation.Parameters(
                    new(colors[overlay.OverlayColorId].Value, new(overlay.CompositionMode1, overlay.Clipping1), overlay.Area),
                    new(overlay.CompositionMode2, overlay.Clipping2))),
            MatcapWarpModifier warp => Set("MatcapWarp", static () => new MatcapWarpPluginImplementation(),
                new MatcapWarpPluginImplementation.Parameters(
                    warp.BaseColor, warp.Strength, warp.Compression, warp.Rotation, warp.Flip)),
            AlphaMaskModifier mask => Set("AlphaMask", static () => new AlphaMaskPluginImplementation(),
                new AlphaMaskPluginImplementation.Parameters(mask.Area)),
            SkinGradationMapModifier skin => Set("SkinGradationMap", static () => new SkinGradientMapPluginImplementation(),
                new SkinGradientMapPluginParameterSet(
                    colors[skin.Shadow.ColorId].Value, colors[skin.Main.ColorId].Value, colors[skin.Highlight.ColorId].Value)),
            _ => throw new InvalidOperationException(),
        };

        // Reuses the existing plug-in or makes one. The cast relies on Update passing on a plug-in
        // only where the layer's id and type are unchanged.
        PluginInstance Set<T>(string pluginId, Func<ILayerPlugin<T>> create, T parameters) where T : ILayerParameters<T>
        {
            var instance = existing ?? PluginInstance.AddTo(graph, pluginId, create());
            var plugin = (ILayerPlugin<T>)instance.PluginImplementation;
            // Parameters that look the same cause no update; a new plug-in always receives its
            // parameters and is marked.
            if (existing is not null && plugin.Params.LooksLike(parameters))
                return instance;

            plugin.Params = parameters;
            instance.MarkNeedsUpdate();
            return instance;
        }
    }

    /// <summary>
    /// Modifier is what Update compares to decide whether the chain can be kept.
    /// </summary>
    private sealed record Link((string Id, TextureModifierType Type) Modifier, PluginInstance Plugin, ProceduralTextureId Output);
}
