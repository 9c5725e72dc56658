using Kelvo.Engine.Hosting;
using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.Network;

/// <summary>Tells the other members which model a player wears, and on their copies has that model downloaded.</summary>
public sealed class NetworkVRMView : NetworkComponent, IStreamed
{
    /// <summary>From the end of one download to the next, so that a member cannot keep the others busy.</summary>
    private const double SecondsBetweenDownloads = 2;

    /// <summary>Set on another member's copy only.</summary>
    private PlayerCore? remotePlayer;

    private double nextDownload;

    /// <summary>Null until the owner has a licence for their model.</summary>
    public string? licenseId { get; private set; }

    public CharacterType characterType { get; private set; }

    public void SetKelvoHubMultiplayLicenseId(string? id) => licenseId = id;

    public void SetCharacterType(CharacterType type) => characterType = type;

    public void WriteState(ValueWriter state)
    {
        state.Write(licenseId);
        state.Write((int)characterType);
    }

    /// <summary>A licence that comes too early is not noted, so a later message brings it again.</summary>
    public void ReadState(ValueReader state)
    {
        var id = state.ReadText();
        var type = (CharacterType)state.ReadInt();
        if (remotePlayer is null)
            return;

        if (id != licenseId && id is not (null or "" or "." or "..") && Time.RealNow >= nextDownload)
        {
            licenseId = id;
            nextDownload = double.PositiveInfinity;
            remotePlayer.ReplaceByLicenseId(id);
        }

        // The type is that of the licence's model.
        if (id != licenseId || type == characterType || type is not (CharacterType.Male or CharacterType.Female))
            return;

        // The model that is still worn keeps its movements until the next has come.
        characterType = type;
        if (!double.IsInfinity(nextDownload))
            ShowCharacterType();
    }

    protected override void OnStarted()
    {
        if (View is not { Player: not null, IsMine: false })
            return;

        var player = Owner.GetComponent<PlayerCore>()!;
        if (Scene.Find(SceneController.ScenePath)?.GetComponent<SceneController>()?.SetupOtherClientPlayerCore(player) != true)
        {
            Owner.IsActive = false;
            Owner.Destroy();
            return;
        }

        remotePlayer = player;
        player.OnModelLoadCompleted.AddListener(_ => ShowCharacterType());
        player.OnModelLoadCompleted.AddListener(_ => OnDownloadEnded());
        player.OnModelLoadError.AddListener(_ => OnDownloadEnded());
    }

    private void ShowCharacterType() => remotePlayer!.PlayerAnimator.SetPlayerAnimatorController(characterType);

    private void OnDownloadEnded() => nextDownload = Time.RealNow + SecondsBetweenDownloads;
}
