namespace KelvoSDK.Extension.Backend;

/// <summary>An account logs in to the game back-end with this id.</summary>
public sealed class BackendUser
{
    public string? custom_id;
}
