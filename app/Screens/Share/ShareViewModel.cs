using System.Collections.Immutable;
using Kelvo.Main.Share.Receiver;

namespace Kelvo.Main.Share;

/// <summary>What the share sheet and the upload screen bind to.</summary>
public sealed class ShareViewModel(MainViewModel main, MainModel mainModel, ShareModel share) : ViewModel(main.Resources)
{
    public ImmutableArray<ReceiverViewModel> Broadcasters { get; } =
        [.. share.broadcasters.Select(receiver => new ReceiverViewModel(main, mainModel, receiver))];

    public ImmutableArray<ReceiverViewModel> Consumers { get; } =
        [.. share.consumers.Select(receiver => new ReceiverViewModel(main, mainModel, receiver))];

    public ReceiverViewModel CharacterShare { get; } = new(main, mainModel, share.characterShare);

    /// <summary>The receiver whose progress the upload screen shows.</summary>
    public ReceiverViewModel? SelectedReceiver { get; set => Set(ref field, value); }

    /// <summary>Whether an upload runs. It goes on when the user leaves its screen.</summary>
    public bool IsSending => LastUpload is { IsRunning: true };

    internal ShareUpload? LastUpload { get; set; }
}
