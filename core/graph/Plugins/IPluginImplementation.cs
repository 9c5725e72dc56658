namespace KelvoCore.ModelGraph;

/// <summary>
/// Computes graph content that the document does not hold: a posed skeleton, a layered texture, a strand of hair.
/// </summary>
public interface IPluginImplementation : IDisposable
{
    /// <summary>Adds the plug-in's inputs and outputs to the maps of <paramref name="args"/>.</summary>
    void Initialize(PluginImplementationArgs args);

    /// <summary>
    /// Computes the outputs again if an input has changed or the instance is marked; it then raises their change flags and
    /// calls <see cref="PluginImplementationArgs.NotifyUpdated"/>. Unless <paramref name="sync"/> is set, it does not wait
    /// for an input that still loads: it changes nothing and returns false.
    /// </summary>
    bool Update(PluginImplementationArgs args, bool sync);
}
