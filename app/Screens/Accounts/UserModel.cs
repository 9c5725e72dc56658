using Kelvo.Engine.Drawing;
using Kelvo.Persistency;

namespace Kelvo.Main.User;

/// <summary>An account that has been used on this machine. Id, name and icon are stored; the login fills the rest.</summary>
public sealed class UserModel(StateStore persistency, string id)
{
    public readonly string id = id;
    public string name = "";
    public Texture2D? image;
    public string? orvaneUserId;
    public string? backendId;
    public bool isAgreePrivacyPolicy;

    public static UserModel CreateWithPersistencyState(StateStore persistency, Stored.User state) =>
        new(persistency, state.ID) { name = state.Name };

    public Stored.User ToPersistencyState() => Stored.User.Create(id, name);

    /// <summary>Without a readable icon file the image stays as it is.</summary>
    public void ReloadIcon() => image = StoredPicture.Reload(persistency, image, persistency.GetUserIconFullPathForUserId(id));
}
