namespace Kelvo.Main.Share.Receiver;

/// <summary>What a row of the share sheet does. The names are reported to analytics.</summary>
public enum ReceiverType
{
    /// <summary>Uploads the model, then opens the receiver's page.</summary>
    Consumer = 0,

    /// <summary>Opens the receiver's page at once.</summary>
    Broadcast = 1,

    /// <summary>Uploads the model, then opens its own page, which offers the file.</summary>
    CharacterShare = 2,
}
