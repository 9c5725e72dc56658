/*
 * Builds the caption part of the upload form and links it to KelvoHubUploadViewModel. The text is
 * not bound: the one InputField is handed over whole at each change, and the view model reads and
 * writes its Text. The suggestions come back through bindings, TagSuggestions for the tiles and
 * ExistTagSuggestions for whether the strip is active.
 */
using Kelvo.Main.Studio.Stage.KelvoHubUpload.View;

namespace Kelvo.Main.View.Studio.Stage;

// The caption's field, and the strip of suggested tags under it.
public sealed partial class UploadKelvoHubTransform
{
    private readonly InputField captionField = new() { IsMultiline = true, Colors = TextFields.GroundColors };

    /// <summary>The strip keeps its room while it is empty, so that the rows below do not jump at each letter.</summary>
    private static Element TagStrip()
    {
        // Each tile has 2.5 of its own padding beside the text, so the strip starts that much
        // earlier and the first tag's text lines up with ListRows.Margin.
        var inset = ListRows.Margin - PresetKelvoHubTagTransform.Margin;
        var strip = ScrollLists.Row(
            Bind(main => main.Studio.Stage.KelvoHubUpload.TagSuggestions), DataTemplate.Of<PresetKelvoHubTagTransform>(),
            new HorizontalLayoutGroup { Padding = new(Left: inset, Right: inset), ExpandsWidth = false },
            new LayoutElement { PreferredHeight = 8 });
        strip.Name = "Tags";
        // Only the strip is switched off. The element around it keeps its height of 10, which is
        // the padding of 2 above and the strip's 8.
        strip[IsActiveProperty] = Bind(main => main.Studio.Stage.KelvoHubUpload.ExistTagSuggestions);
        return new Element
        {
            Children = { new LayoutElement { PreferredHeight = 10 }, new VerticalLayoutGroup { PaddingTop = 2 }, strip },
        };
    }

    /// <summary>
    /// Does nothing while the binding context is not a MainViewModel, such as when it is null.
    /// </summary>
    private void OnCaptionFieldPropertyChanged() =>
        (BindingContext as MainViewModel)?.Studio.Stage.KelvoHubUpload.CaptionFieldCheckTag(captionField);

    private Element CaptionBlock() => new()
    {
        Children =
        {
            new VerticalLayoutGroup { Padding = new(Left: 7, Right: 7, Top: 7), ExpandsHeight = false },
            new Element
            {
                Children =
                {
                    new LayoutElement { PreferredHeight = 10 },
                    new Label(
                        Bind(main => main.Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.Caption), 5, Gray80,
                        Fonts.Bold),
                },
            },
            new Element
            {
                Name = "Caption",
                Children =
                {
                    new LayoutElement { MinHeight = 44 },
                    new HorizontalLayoutGroup { Padding = new(Left: 4, Right: 4, Top: 4, Bottom: 4) },
                    TextFields.OnGround(captionField, radius: 2, Gray10),
                    TextFields.Content(
                        captionField, 6, new TextMediumEmphasis { Destination = Gray10 },
                        Bind(main => main.Messages.Main.View.Studio.Stage.UploadKelvoHubTransform.CaptionPlaceholder),
                        new BlackFade40()),
                },
            },
        },
    };
}
