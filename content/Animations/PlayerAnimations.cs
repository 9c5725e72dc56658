using System.Text.Json.Nodes;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Files;
using Kelvo.Studio.Player;

namespace Kelvo.Content.Animations;

/// <summary>Makes the players' animation data of the art's list of clips.</summary>
public sealed class PlayerAnimations(string folder)
{
    private const string BundleName = "animations";

    /// <summary>The list gives all speeds for a body whose hips are this high.</summary>
    private const float ListedHipsHeight = 0.865f;

    private const float RunSpeed = 5;

    private readonly JsonNode[] clips =
        [.. JsonNode.Parse(File.ReadAllText(Path.Combine(folder, "clips.json")))!["clips"]!.AsArray().OfType<JsonNode>()];

    public AnimationData Make() => new()
    {
        Name = nameof(AnimationData),
        AnimationDataVersion = 1,
        FemaleAnimation = Controller("FemalePlayer", "f-"),
        MaleAnimation = Controller("MalePlayer", "m-"),
        EmotionClips = Group("emote"),
        PoseClips = Group("pose"),
    };

    public void AddTo(AddressTableWriter addresses)
    {
        var data = Make();
        addresses.Bundle(BundleName).AddAsset(data.Name, data);
        addresses.Add(AnimationData.Address, BundleName, data.Name);
    }

    private AnimatorControllerModel Controller(string name, string prefix) => new()
    {
        controller = AnimatorController.Load(name),
        HipsHeight = ListedHipsHeight * RunSpeed / (float)clips.Single(clip => (string?)clip["name"] == prefix + "run")["speed"]!,
    };

    /// <summary>Every movement is there in both manners, under the same name after the prefix.</summary>
    private AnimationClipModel[] Group(string group) =>
    [
        .. clips.Where(clip => (string?)clip["group"] == group)
            .Select(clip => ((string)clip["name"]!)[2..]).Distinct()
            .Select(state => new AnimationClipModel { clip = PlayerClips.Named(state) }),
    ];
}
