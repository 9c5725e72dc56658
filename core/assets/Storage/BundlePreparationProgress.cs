namespace KelvoCore.AssetStorage;

/// <summary>How far the preparation of the eager bundles has come.</summary>
public readonly record struct BundlePreparationProgress(int numAllBundles, int numPreparedBundles);
