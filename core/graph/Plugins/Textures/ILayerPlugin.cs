using KelvoCore.ModelGraph;

namespace KelvoCore.Plugin;

/// <summary>The settings of one kind of texture layer.</summary>
public interface ILayerParameters<in TSelf>
{
    /// <summary>Whether <paramref name="other"/> draws the same picture, but for rounding.</summary>
    bool LooksLike(TSelf other);
}

/// <summary>A texture plug-in that is steered by one value of settings.</summary>
public interface ILayerPlugin<TParameters> : IPluginImplementation where TParameters : ILayerParameters<TParameters>
{
    /// <summary>Whoever changes them marks the plug-in's instance.</summary>
    TParameters Params { get; set; }
}
