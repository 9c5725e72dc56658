using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.Player;

namespace Kelvo.Bench.Drawing;

/// <summary>The whole program in the main world, just after arriving, in a window of 1280 x 720.</summary>
internal sealed class Town : IDisposable
{
    /// <summary>Samples that differ in face, hair, colours and clothes, and how far to the side each stands.</summary>
    private static readonly (string Name, CharacterType Type, float Side)[] Company =
    [
        ("Ren", CharacterType.Male, -0.9f),
        ("Shiori", CharacterType.Female, 0.9f),
        ("Kai", CharacterType.Male, -1.8f),
    ];

    private int placed;

    public Town(int qualityPreset)
    {
        Program = RunningProgram.AtHome();
        Program.Host.Resize(1280, 720);
        Program.Model.quality.selectedPresetIndex = qualityPreset;
        Program.EnterStage(RunningProgram.TutorialWorld);
    }

    /// <summary>Beside the user's own character. The town's own figures come on top of them.</summary>
    public static int MostCompanions => Company.Length;

    public RunningProgram Program { get; }

    /// <summary>Places one more character from its VRM file, next to the user's.</summary>
    public void AddCompanion()
    {
        var (name, type, side) = Company[placed++];
        var stage = (WorldModel)Program.CurrentStage;
        var placement = stage.sceneController!.PlayerCore!.PlacementController;
        var file = File.ReadAllBytes(Path.Combine(RunningProgram.Content, "samples", $"{name}.vrm"));
        stage.PlaceModel(file, new InDeviceCharacterModel(name, type));

        // The middle of the view lies on no ground that takes a model.
        placement.RayOffset = new Vector2(0, -0.45f);
        Program.Host.StepUntil(() => placement.CanPlacement);

        var model = placement.PlaceObject!;
        var user = Program.Avatar.Transform;
        stage.SelectModel(model);
        model.Transform.Position = user.Position + side * user.Right;
    }

    public void Dispose() => Program.Dispose();
}
