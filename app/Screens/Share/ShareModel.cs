using Kelvo.Main.Share.Receiver;

namespace Kelvo.Main.Share;

/// <summary>The rows of the share sheet: publishing, and the things that one can do with a VRM file.</summary>
public sealed class ShareModel
{
    public required ReceiverModel[] broadcasters;
    public required ReceiverModel[] consumers;
    public required ReceiverModel characterShare;

    /// <summary>Names them in the language that is current now.</summary>
    public static ShareModel Create()
    {
        var texts = Texts.Current.Main.Share;
        return new ShareModel
        {
            broadcasters = [Use("streaming", "ShareStreaming", texts.Broadcaster.Streaming, ReceiverType.Broadcast)],
            consumers =
            [
                Use("video-calls", "ShareVideoCalls", texts.Consumer.VideoCalls, ReceiverType.Consumer),
                Use("games", "ShareGames", texts.Consumer.Games, ReceiverType.Consumer),
                Use("3d-tools", "ShareTools", texts.Consumer.Tools, ReceiverType.Consumer),
            ],
            characterShare = new ReceiverModel(
                "characterShare", Resources.LoadSprite("ShareKelvoHub"), texts.Receiver.ReceiverModel.name.CharacterShare, null,
                ReceiverType.CharacterShare),
        };

        static ReceiverModel Use(string id, string sprite, string name, ReceiverType type) =>
            new(id, Resources.LoadSprite(sprite), name, $"/apps/{id}", type);
    }
}
