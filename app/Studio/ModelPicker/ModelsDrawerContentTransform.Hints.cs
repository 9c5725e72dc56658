/*
 * Builds the hint for the tall panel and the one for the wide panel. Each holds the texts for both
 * tabs, bound to the picker's selection flags, so a change of tab swaps the text without building
 * anything anew. Panel in turn shows the whole hint only while the picker has no models.
 */
using static Kelvo.Main.View.Studio.Stage.PickerParts;

namespace Kelvo.Main.View.Studio.Stage;

// What an empty list shows. The sentence about hearts comes in pieces, so that each language can place the red glyph.
public sealed partial class ModelsDrawerContentTransform
{
    private static Element Grey(Binding text) => Words(text, Gray60);

    private static Element OwnHint(Binding text) =>
        ShownWhile(FromPicker(picker => picker.IsKelvoHubCharacterModelsSelected), Grey(text));

    private static Element HeartedHint(params MarkupNode[] lines) =>
        ShownWhile(FromPicker(picker => picker.IsKelvoHubHeartedCharacterModelsSelected), CenteredColumn(spacing: 0, lines));

    /// <summary>
    /// The link and reload buttons stand outside both texts, so they stay whichever tab is
    /// selected.
    /// </summary>
    private Element TallHint() => CenteredColumn(
        spacing: 4,
        OwnHint(PickerText(texts => texts.HasNoMyModels)),
        HeartedHint(
            CenteredRow(
                spacing: 1,
                Grey(PickerText(texts => texts.HasNoHeartedModelsPrefix)),
                Heart(),
                Grey(PickerText(texts => texts.HasNoHeartedModelsSuffix))),
            Grey(PickerText(texts => texts.HasNoHeartedModelsSecondLine))),
        LinkRow());

    /// <summary>
    /// Has its own set of texts, cut into three shorter lines with a heart in each of the first
    /// two, and puts the buttons one below the other instead of in a row.
    /// </summary>
    private Element WideHint() => CenteredColumn(
        spacing: 4,
        OwnHint(PickerText(texts => texts.HasNoMyModelsWide)),
        HeartedHint(
            CenteredRow(
                spacing: 1,
                Grey(PickerText(texts => texts.HasNoHeartedModelsPrefixWide)),
                Heart(PickerText(texts => texts.HasNoHeartedModelsHeartFirstLineWide)),
                Grey(PickerText(texts => texts.HasNoHeartedModelsSuffixWide))),
            CenteredRow(
                spacing: 1,
                Grey(PickerText(texts => texts.HasNoHeartedModelsSecondLineWide)),
                Heart(PickerText(texts => texts.HasNoHeartedModelsHeartSecondLineWide))),
            Grey(PickerText(texts => texts.HasNoHeartedModelsThirdLineWide))),
        LinkButton(),
        ReloadButton());
}
