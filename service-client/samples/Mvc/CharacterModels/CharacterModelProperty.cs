/*
 * Fetches the technical figures of the loaded model and shows them in a panel of their own. The
 * two steps are separate: GetCharacterModelProperty is called when a model has been loaded and
 * only stores the answer, while ShowCharacterModelProperty later draws what is stored at that
 * moment. The renderer writes the entries of Rows into labels that the view made from the same
 * method. The materials go to a scroll list, where GltfMaterialItem turns each into text.
 */
using KelvoSDK.Decorator;
using static KelvoSDK.Examples.Core.ExampleViewKey;

namespace KelvoSDK.Examples.CharacterModelExample;

public sealed class CharacterModelPropertyModel : ApplicationModel
{
    /// <summary>
    /// Null until a first request has succeeded. Hiding the panel does not clear it, so it can be
    /// shown again without a new request.
    /// </summary>
    public CharacterModelProperty? CharacterModelProperty;
}

/// <summary>Fetches what the service found in the loaded model's file, and shows it on request.</summary>
public sealed class CharacterModelPropertyController(LoginController login) : BaseController
{
    private readonly CharacterModelPropertyModel model = new();

    /// <summary>
    /// A successful answer draws nothing, so it does not open the panel by itself; an error goes to
    /// ShowError.
    /// </summary>
    public void GetCharacterModelProperty(CharacterModel loaded, Action<IRenderer> onResponse) =>
        CheckLogin(login, onResponse, _ => HubApi.GetCharacterModelsProperty(
            loaded.id, property => model.CharacterModelProperty = property, error => ShowError(model, error, onResponse)));

    public void ShowCharacterModelProperty(Action<IRenderer> onResponse)
    {
        model.Active = true;
        onResponse(new CharacterModelPropertyRenderer(model));
    }

    public void HideCharacterModelProperty(Action<IRenderer> onResponse)
    {
        model.Active = false;
        onResponse(new CharacterModelPropertyRenderer(model));
    }
}

public sealed class CharacterModelPropertyView : Component
{
    public readonly Message headerTitle;
    public readonly Message[] rows;
    public readonly VerticalScrollGroup materialDetails;
    public readonly Button closeButton;

    public CharacterModelPropertyView(UIRect card, Routes routes) : base(card)
    {
        headerTitle = new Message(card.Heading());
        var body = card.Row();
        var figures = body.Column(spacing: 8);
        // Called with null just to learn how many rows there are: ten entries, so ten labels.
        rows = [.. CharacterModelPropertyRenderer.Rows(null).Select(_ => new Message(figures.Label()))];
        // AddComponent returns the new component, so Owner leads back to the label's object, which
        // is the template for the list's items. Init expects the label's TextGraphic and this
        // component on the same object.
        var template = card.Layer("Templates").Label(size: 14).Owner.AddComponent<GltfMaterialItem>().Owner;
        materialDetails = new VerticalScrollGroup(body.Column().ScrollColumn(height: 330), template);
        closeButton = new Button(card.PlainButton("", routes.HideCharacterModelProperty));
    }
}

/// <summary>Shows a material's name, and a line for each of its extensions.</summary>
public sealed class GltfMaterialItem : VerticalScrollItem<GltfMaterial>
{
    public override void Init(GltfMaterial baseData)
    {
        // The name is quoted before colour and weight are added; in the other order, Quote would
        // also work on the added decoration.
        var name = new TextDecorator(TextDecorator.Quote(baseData.name)).Color("#B1CC29").Bold().Text;
        // Null extensions leave lines null, and the name stands alone. With two extensions, the
        // name is followed by two lines, each beginning with a tab and holding key and value.
        var lines = baseData.extensions?.Select(extension => TextDecorator.Quote($"\t{extension.Key}：{extension.Value}\n"));
        Owner.GetComponent<TextGraphic>()!.Text = lines is null ? name : $"{name}\n{string.Concat(lines)}";
    }
}

/// <summary>The rows have no values until a property has arrived.</summary>
public sealed class CharacterModelPropertyRenderer(CharacterModelPropertyModel model) : IRenderer
{
    private readonly bool isActive = model.Active;
    private readonly CharacterModelProperty? property = model.CharacterModelProperty;

    /// <summary>
    /// A null property still gives each key, with null as its value. The view's constructor relies
    /// on this, and so does a panel opened before the answer has come.
    /// </summary>
    public static (string Key, object? Value)[] Rows(CharacterModelProperty? property) =>
    [
        (ViewCharacterModelPropertyModelId, property?.id),
        (ViewCharacterModelPropertySpecVersion, property?.spec_version),
        (ViewCharacterModelPropertyExporterVersion, property?.exporter_version),
        (ViewCharacterModelPropertyTriangleCount, property?.triangle_count),
        (ViewCharacterModelPropertyMeshCount, property?.mesh_count),
        (ViewCharacterModelPropertyMeshPrimitiveCount, property?.mesh_primitive_count),
        (ViewCharacterModelPropertyMeshPrimitiveMorphCount, property?.mesh_primitive_morph_count),
        (ViewCharacterModelPropertyTextureCount, property?.texture_count),
        (ViewCharacterModelPropertyJointCount, property?.joint_count),
        (ViewCharacterModelPropertyMaterialCount, property?.material_count),
    ];

    public void Rendering(RootView root)
    {
        var panels = (CharacterModelRootView)root;
        var view = panels.characterModelPropertyView;
        // The overlay is switched together with the panel, and before the early return, so that
        // hiding takes effect as well.
        view.Active = panels.overlay.Active = isActive;
        if (!isActive)
            return;

        view.headerTitle.Translate(ViewCharacterModelPropertyTitle);
        // Paired by position; both sides come from Rows, so each label keeps the same key from one
        // rendering to the next.
        foreach (var (row, (key, value)) in view.rows.Zip(Rows(property)))
            row.Translate(key, value);

        // If the property, its material record or the list in it is missing, Insert gets an empty
        // list instead of null.
        view.materialDetails.Insert<GltfMaterial, GltfMaterialItem>(property?.character_model_version_material?.materials ?? []);
        // The button was made with an empty caption and gets its text here, in the current
        // language.
        view.closeButton.Translate(ViewCharacterModelPropertyCloseButton);
    }
}
