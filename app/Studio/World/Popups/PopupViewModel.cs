using System.Collections.Immutable;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.World;
using Kelvo.Studio.World.PopUp;
using Kelvo.Util;

namespace Kelvo.Main.Studio.Popup;

/// <summary>The card of the popup spot that the player entered last. It outlives the stages, and is empty between them.</summary>
public sealed class PopupViewModel(StageViewModel stage) : ViewModel(stage.Resources)
{
    public bool ShouldShow { get; set => Set(ref field, value); }

    public PopupSpot? PopupSpot { get; set => Set(ref field, value); }

    public PopupData? PopupData { get; set => Set(ref field, value); }

    public ImmutableArray<PopupButtonViewModel> Buttons { get; set => Set(ref field, value); } = [];

    /// <summary>Shows the entry in the user's language, else the English one, else the first.</summary>
    public void OnEnterPopupSpotEvent(PopupSpot popupSpot)
    {
        if (popupSpot.PopupsData is not { Entries: [var first, ..] } data)
        {
            Release();
            return;
        }

        ShouldShow = true;
        PopupSpot = popupSpot;
        PopupData = data.GetPopupData(Texts.CurrentCrowdinLanguageCode) ?? data.GetPopupData(nameof(Language.en)) ?? first;
        Buttons = [.. (PopupData.Links ?? []).Select(link => new PopupButtonViewModel(Resources, link))];
    }

    public void OnExitPopupSpotEvent() => Release();

    public void Release()
    {
        ShouldShow = false;
        PopupData = null;
        PopupSpot = null;
        Buttons = [];
    }
}

/// <summary>One link of the card.</summary>
public sealed class PopupButtonViewModel(Resources resources, Link link) : ViewModel(resources)
{
    public Link Link { get; set => Set(ref field, value); } = link;

    public void OpenUrl() => WebBrowser.OpenLink(Link.Url);
}
