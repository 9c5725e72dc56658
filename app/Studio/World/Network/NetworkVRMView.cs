using Kelvo.Engine.Network;

namespace Kelvo.Studio.World.Network;

/// <summary>Tells the other members which model a player wears.</summary>
public sealed class NetworkVRMView : NetworkComponent
{
    public string? licenseId { get; private set; }

    public CharacterType characterType { get; private set; }

    public void SetKelvoHubMultiplayLicenseId(string? id) => licenseId = id;

    public void SetCharacterType(CharacterType type) => characterType = type;
}
