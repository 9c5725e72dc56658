namespace Kelvo.Engine.Network;

/// <summary>Says where the room and chat services are, and how to prove to them who we are.</summary>
/// <param name="Address">Is asked for each connection, since private services may come back on another port.</param>
/// <param name="AppVersion">Only programs of one version meet in a room. Invitations need it to be digits.</param>
/// <param name="RequestToken">Is asked before each connection, and answers with an access token or an error.</param>
public sealed record RoomSettings(Func<Uri> Address, string AppVersion, Action<Action<string>, Action<Exception>> RequestToken);
