using KelvoCore.AssetStorage;

namespace Kelvo.Main;

/// <summary>The root of the program's state.</summary>
public sealed class MainModel
{
    public enum AuthorizeType
    {
        AuthorizeWithExistAccount,
        AuthorizeWithoutExistAccount,
    }

    public List<User.UserModel> users = [];
    public StateStore persistency = null!;
    public ModelEditor.ModelEditorModel? modelEditor;
    public IBundleAssetStorage? assetStorage;
}
