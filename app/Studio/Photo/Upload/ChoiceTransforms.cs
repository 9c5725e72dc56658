using static Kelvo.View.ListRows;

namespace Kelvo.Main.Studio.Stage.KelvoHubUpload.View;

/// <summary>One suggestion in the strip under the caption.</summary>
public sealed class PresetKelvoHubTagTransform : Page<KelvoHubTagViewModel>
{
    /// <summary>The room beside the text, which lights up with it.</summary>
    public const float Margin = 2.5f;

    public PresetKelvoHubTagTransform()
    {
        Name = "Tag";
        Build(
        [
            new LayoutElement { PreferredHeight = 8 },
            new HorizontalLayoutGroup { Padding = new(Left: Margin, Right: Margin) },
            new Element
            {
                Children =
                {
                    new Label(Bind(tag => tag.Name), 5, OrvaneBlue) { Alignment = Alignment.MiddleLeft, IsRich = false },
                },
            },
            .. PointerShade.Over(new Button { OnClick = { () => Model.Select() } }, radius: 2),
        ]);
    }
}

/// <summary>A row of one of the form's two sheets.</summary>
public abstract class ChoiceRowTransform : Page<ChoiceViewModel>
{
    protected ChoiceRowTransform()
    {
        Name = "Choice";
        Build([.. Ruled(Title(Bind(choice => choice.Name))), .. Pressable(() => Model.Select())]);
    }
}

/// <summary>A row of the sheet of events.</summary>
public sealed class PresetKelvoHubUploadEventTransform : ChoiceRowTransform;

/// <summary>A row of the sheet of age limits.</summary>
public sealed class PresetKelvoHubUploadAgeLimitTransform : ChoiceRowTransform;
