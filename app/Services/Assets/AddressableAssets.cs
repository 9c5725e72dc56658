using Kelvo.Engine.Files;

namespace Kelvo.ResourceProviders;

/// <summary>Points the engine's <see cref="AddressLoader"/> at the content service.</summary>
public static class AddressableAssets
{
    /// <param name="origin">Scheme, host and port of the services; it is asked for at every request.</param>
    public static void Use(Func<string> origin) =>
        AddressLoader.Use(() => new Uri(new Uri(origin()), $"/{AddressTable.Folder}/"), new KelvoAssetBundleProvider());
}
