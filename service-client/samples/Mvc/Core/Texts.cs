/*
 * Supplies the fixed texts of the shared panels in English and Japanese. Renderers pass a key
 * constant to a Translate method, which asks Translator.Lang for the text; Translator puts a new
 * EnEx or JaEx there when the language changes. Both classes look in their own static table first
 * and then in their base class. A new text therefore needs a constant and an entry in both tables,
 * since the compiler does not notice a missing entry and the lookup would silently go on to the
 * base class.
 */
using KelvoSDK.Localize;
using static KelvoSDK.Examples.Core.ExampleViewKey;

namespace KelvoSDK.Examples.Core;

/// <summary>These keys name the texts that the apps share.</summary>
public static class ExampleViewKey
{
    /// <summary>
    /// Both tables are keyed by these constants, so a changed value stays in step with them, but
    /// code that writes the string out, or an assembly compiled against the old constant, would
    /// still ask for the old key.
    /// </summary>
    public const string ViewLoginAuthorizationCode = "view.login.authorization_code";
    public const string ViewLoginLoginConnect = "view.login.login_connect";
    public const string ViewLoginLogin = "view.login.login";
    public const string ViewLoginLogout = "view.login.logout";
    public const string ViewLoginConnectionFailureMessage = "view.login.connection_failure_message";
    public const string ViewLoginLoginFailureMessage = "view.login.login_failure_message";
    public const string ViewCharacterModelDetailAcceptLicense = "view.character_model_detail.accept_license";
    public const string ViewCharacterModelDetailModelUse = "view.character_model_detail.model_use";
    /// <summary>
    /// The panel for the user's own models takes its cancel text from this key, so a new wording
    /// shows there as well.
    /// </summary>
    public const string ViewCharacterModelDetailModelUseCancel = "view.character_model_detail.model_use_cancel";
    public const string ViewCharacterModelDetailLoading = "view.character_model_detail.loading";
    public const string ViewCharacterModelPropertyTitle = "view.character_model_property.title";
    public const string ViewCharacterModelPropertyModelId = "view.character_model_property.model_id";
    public const string ViewCharacterModelPropertySpecVersion = "view.character_model_property.spec_version";
    public const string ViewCharacterModelPropertyExporterVersion = "view.character_model_property.exporter_version";
    /// <summary>
    /// Message.Translate(key, value) puts a full-width colon after such a text: the English table
    /// and the value 1200 give Triangle Count：1200.
    /// </summary>
    public const string ViewCharacterModelPropertyTriangleCount = "view.character_model_property.triangle_count";
    public const string ViewCharacterModelPropertyMeshCount = "view.character_model_property.mesh_count";
    /// <summary>
    /// The tables call a mesh primitive a submesh, so the key and the shown text differ in wording.
    /// </summary>
    public const string ViewCharacterModelPropertyMeshPrimitiveCount = "view.character_model_property.mesh_primitive_count";
    public const string ViewCharacterModelPropertyMeshPrimitiveMorphCount =
        "view.character_model_property.mesh_primitive_morph_count";
    public const string ViewCharacterModelPropertyTextureCount = "view.character_model_property.texture_count";
    public const string ViewCharacterModelPropertyJointCount = "view.character_model_property.joint_count";
    public const string ViewCharacterModelPropertyMaterialCount = "view.character_model_property.material_count";
    public const string ViewCharacterModelPropertyCloseButton = "view.character_model_property.close_button";
    public const string ViewArtworkDetailCloseButton = "view.artwork_detail.close_button";
    public const string ViewArtworkCreateTitle = "view.artwork_create.title";
    public const string ViewArtworkCreateSimulation = "view.artwork_create.simulation";
    public const string ViewArtworkCreateCaption = "view.artwork_create.caption";
    public const string ViewArtworkCreateAgeLimit = "view.artwork_create.age_limit";
    /// <summary>
    /// AgeLimitGroup.Translate pairs its option keys with the toggles by position, so these three
    /// have to be passed from all ages upwards; a swapped pair would label a toggle with a limit it
    /// does not stand for.
    /// </summary>
    public const string ViewArtworkCreateAgeLimitAll = "view.artwork_create.age_limit_all";
    public const string ViewArtworkCreateAgeLimitR15 = "view.artwork_create.age_limit_r15";
    public const string ViewArtworkCreateAgeLimitR18 = "view.artwork_create.age_limit_r18";
    public const string ViewArtworkCreateUpload = "view.artwork_create.upload";
    public const string ViewArtworkCreateCancel = "view.artwork_create.cancel";
}

/// <summary>These are the English texts; other keys are left to <see cref="En"/>.</summary>
public class EnEx : En
{
    /// <summary>
    /// The table is static, so the new EnEx that Translator makes at a change to English reuses it.
    /// The index initializer lets a repeated key overwrite the earlier text without an error, where
    /// Add would throw.
    /// </summary>
    private static readonly Dictionary<string, string> Texts = new()
    {
        [ViewLoginAuthorizationCode] = "Authorization code",
        [ViewLoginLoginConnect] = "Connect to Kelvo Hub",
        [ViewLoginLogin] = "Login",
        [ViewLoginLogout] = "Logout",
        [ViewLoginConnectionFailureMessage] = "Connection Failed",
        [ViewLoginLoginFailureMessage] = "Login Failed",
        [ViewCharacterModelDetailAcceptLicense] = "I agree to use the model according to the conditions of use",
        [ViewCharacterModelDetailModelUse] = "Download",
        [ViewCharacterModelDetailModelUseCancel] = "CANCEL",
        [ViewCharacterModelDetailLoading] = "Loading now",
        [ViewCharacterModelPropertyTitle] = "Model Property",
        [ViewCharacterModelPropertyModelId] = "Model Id",
        [ViewCharacterModelPropertySpecVersion] = "Spec Version",
        [ViewCharacterModelPropertyExporterVersion] = "Exporter Version",
        [ViewCharacterModelPropertyTriangleCount] = "Triangle Count",
        [ViewCharacterModelPropertyMeshCount] = "Mesh Count",
        [ViewCharacterModelPropertyMeshPrimitiveCount] = "SubMesh Count",
        [ViewCharacterModelPropertyMeshPrimitiveMorphCount] = "Morph Count",
        [ViewCharacterModelPropertyTextureCount] = "Texture Count",
        [ViewCharacterModelPropertyJointCount] = "Joint Count",
        [ViewCharacterModelPropertyMaterialCount] = "Material Count",
        [ViewCharacterModelPropertyCloseButton] = "Close",
        [ViewArtworkDetailCloseButton] = "Close",
        [ViewArtworkCreateTitle] = "Upload media",
        [ViewArtworkCreateSimulation] =
            "※Upload media is not performed in the simulation mode. To try upload, uncheck upload simulation in Routes.",
        [ViewArtworkCreateCaption] = "Caption",
        [ViewArtworkCreateAgeLimit] = "Age limit",
        [ViewArtworkCreateAgeLimitAll] = "All ages",
        [ViewArtworkCreateAgeLimitR15] = "R-15",
        [ViewArtworkCreateAgeLimitR18] = "R-18",
        [ViewArtworkCreateUpload] = "Submit",
        [ViewArtworkCreateCancel] = "Cancel",
    };

    /// <summary>
    /// A text found here wins over the base class, and only null falls through, so an entry with an
    /// empty text would be shown as empty. For view.login.login this gives Login; a key that is not
    /// in the table goes to En unchanged. A null key throws in the dictionary.
    /// </summary>
    public override string Get(string key) => Texts.GetValueOrDefault(key) ?? base.Get(key);
}

/// <summary>These are the Japanese texts; other keys are left to <see cref="Ja"/>.</summary>
public class JaEx : Ja
{
    /// <summary>
    /// This has to hold the same keys as the English table. Where one is missing, the lookup gets
    /// what Ja returns for it, as nothing here turns to EnEx.
    /// </summary>
    private static readonly Dictionary<string, string> Texts = new()
    {
        [ViewLoginAuthorizationCode] = "認可コード",
        [ViewLoginLoginConnect] = "Kelvo Hub に接続",
        [ViewLoginLogin] = "ログイン",
        [ViewLoginLogout] = "ログアウト",
        [ViewLoginConnectionFailureMessage] = "接続失敗",
        [ViewLoginLoginFailureMessage] = "ログイン失敗",
        [ViewCharacterModelDetailAcceptLicense] = "利用条件に従って利用する",
        [ViewCharacterModelDetailModelUse] = "利用する",
        [ViewCharacterModelDetailModelUseCancel] = "キャンセル",
        [ViewCharacterModelDetailLoading] = "読込中",
        [ViewCharacterModelPropertyTitle] = "モデル情報",
        [ViewCharacterModelPropertyModelId] = "モデルのId",
        [ViewCharacterModelPropertySpecVersion] = "Spec Version",
        [ViewCharacterModelPropertyExporterVersion] = "Exporter Version",
        [ViewCharacterModelPropertyTriangleCount] = "三角ポリゴン数",
        [ViewCharacterModelPropertyMeshCount] = "メッシュ数",
        [ViewCharacterModelPropertyMeshPrimitiveCount] = "サブメッシュ数",
        [ViewCharacterModelPropertyMeshPrimitiveMorphCount] = "モーフ数",
        [ViewCharacterModelPropertyTextureCount] = "テクスチャ数",
        [ViewCharacterModelPropertyJointCount] = "ジョイント数",
        [ViewCharacterModelPropertyMaterialCount] = "マテリアル数",
        [ViewCharacterModelPropertyCloseButton] = "閉じる",
        [ViewArtworkDetailCloseButton] = "閉じる",
        [ViewArtworkCreateTitle] = "写真を投稿",
        [ViewArtworkCreateSimulation] = "※シミュレーションモードの場合はアップロードは行われません. Uploadを試す場合は、RoutesのUpload Simulationのチェックを外してください",
        [ViewArtworkCreateCaption] = "キャプション",
        [ViewArtworkCreateAgeLimit] = "閲覧制限",
        [ViewArtworkCreateAgeLimitAll] = "全年齢",
        [ViewArtworkCreateAgeLimitR15] = "R-15",
        [ViewArtworkCreateAgeLimitR18] = "R-18",
        [ViewArtworkCreateUpload] = "投稿する",
        [ViewArtworkCreateCancel] = "キャンセル",
    };

    /// <summary>
    /// Lang starts as a JaEx, so this lookup also serves texts that are asked for before any call
    /// to ChangeTo. An app's own table can derive from this class and call base.Get to keep the
    /// shared texts.
    /// </summary>
    public override string Get(string key) => Texts.GetValueOrDefault(key) ?? base.Get(key);
}
