namespace Kelvo.Main.Share.Receiver;

/// <summary>What a receiver of the share sheet does with a character.</summary>
public enum ReceiverType
{
    Consumer,
    Broadcast,
    CharacterShare,
}
