using Kelvo.Content.Worlds;
using Kelvo.Engine;
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;

namespace Kelvo.Content.Tests;

/// <summary>A user of the whole program who has entered a packed world, and gets about in it by the stage's own input.</summary>
internal sealed class Visitor : IDisposable
{
    public const string Town = RunningProgram.TutorialWorld, Atelier = RunningProgram.Atelier;
    public const int Width = 640, Height = 400;

    private const uint Walls = 1 << Layers.Default;

    public Visitor(string world, CharacterType type = CharacterType.Female)
    {
        World = world;
        Places = Places.Read(ArtFile("places.json"));
        App = RunningProgram.AtHome(type: type);
        try
        {
            Host.Resize(1024, 576);
            App.Model.studio.worldCommon.isTutorialCompleted = true;
            App.BeginEntry(world);
            Host.StandStillUntil(() => App.IsAvatarThere && !All<Engine.Vrm.VrmFigure>().Any(figure => figure.IsLoading));
            App.FinishEntry();
        }
        catch
        {
            App.Dispose();
            throw;
        }
    }

    public string World { get; }

    public Places Places { get; }

    public RunningProgram App { get; }

    public TestHost Host => App.Host;

    public StageViewModel Stage => App.Stage;

    public SceneController Controller => Scene.FindComponent<SceneController>()!;

    public PlayerCore Player => Controller.PlayerCore!;

    public Vector3 Position => Player.Transform.Position;

    public SceneTransform Camera => Controller.CameraManager.MainCamera.Transform;

    public Uri OpenedPage => new(App.Device.OpenedAddresses.Single());

    public bool IsCameraInWall => PhysicsWorld.OverlapSphere(Camera.Position, 0.01f, Walls).Exists(solid => !solid.IsTrigger);

    public static string ArtFile(string world, string name) =>
        Path.GetFullPath($"../../content/art/worlds/{world}/{name}", RunningProgram.Content);

    public static SceneObject Spot(string name) => Scene.Find($"/Spots/{name}")!;

    public static IEnumerable<T> All<T>() where T : class =>
        Scene.Active.Roots.SelectMany(root => root.GetComponentsInTree<T>(includeInactive: true));

    public string ArtFile(string name) => ArtFile(World, name);

    public void Wait(float seconds) => Host.Step((int)(seconds * 60));

    /// <summary>How deep the player is in the solid that it is deepest in.</summary>
    public float Depth()
    {
        var capsule = Player.Owner.GetComponent<CapsuleCollider>()!;
        return PhysicsWorld.OverlapSphere(capsule.Bounds.Center, capsule.Height, Layers.Everything)
            .Where(other => !other.IsTrigger && !other.Owner.IsWithin(Player.Owner))
            .Select(solid => PhysicsWorld.ComputePenetration(capsule, solid, out _, out var depth) ? depth : 0)
            .Append(0).Max();
    }

    /// <summary>Pushes the stick for one frame, so that the player goes that way whatever the camera looks at.</summary>
    public void Steer(Vector3 way, float strength = 1)
    {
        var ahead = Vector3.Cross(Camera.Right, Vector3.UnitY);
        Stage.Move(strength * MathUtil.Normalize(new Vector3(Vector3.Dot(way, Camera.Right), Vector3.Dot(way, ahead), 0)));
        Host.Step();
    }

    /// <summary>Puts the player on the ground at a point, or up to 1.5 m below it, if there is room to stand.</summary>
    public bool Stand(Vector3 point)
    {
        if (!PhysicsWorld.Raycast(new Ray(point + Vector3.UnitY, -Vector3.UnitY), out var ground, 3, Walls, withTriggers: false))
            return false;

        Player.Transform.Position = ground.Point + 0.002f * Vector3.UnitY;
        return Depth() == 0 && point.Y - ground.Point.Y is >= 0 and <= 1.5f;
    }

    /// <summary>Walks towards a point from the free ground around it, side after side, until the condition holds.</summary>
    public bool Approach(SceneTransform goal, Func<bool> hasArrived, float distance = 1.3f)
    {
        for (var side = 0; side < 12; side++)
        {
            var aside = goal.TransformDirection(new Vector3(float.SinPi(side / 6f), 0, float.CosPi(side / 6f)));
            if (!Stand(goal.Position + aside * distance))
                continue;

            Wait(0.5f);
            for (var frame = 0; frame < 150 && !hasArrived(); frame++)
                Steer(goal.Position - Position, strength: 0.4f);

            Stage.Move(Vector3.Zero);
            Wait(0.2f);
            if (hasArrived())
                return true;
        }

        return false;
    }

    /// <summary>Walks up to a spot until the stage offers its button, and presses that.</summary>
    /// <returns>Where the player stood.</returns>
    public Vector3 Use(string name)
    {
        var spot = Spot(name);
        bool IsOffered() => Stage.IsValidTargetInteraction && Stage.TargetInteraction!.Owner == spot;
        Assert.True(IsOffered() || Approach(spot.Transform, IsOffered), $"Nobody gets to {name}.");
        var stood = Position;
        Stage.ExcuteInteration();
        Wait(1);
        return stood;
    }

    /// <summary>Ends the use of a spot as a user does: by closing the camera, or by walking.</summary>
    public void Leave()
    {
        if (Stage.ModeIsPhoto)
            App.Click("Stage/CloseCamera");
        else
            Stage.Move(Vector3.Zero);

        Wait(0.6f);
    }

    /// <summary>What the stage's camera shows, without the controls.</summary>
    public Picture Look(int width = Width, int height = Height)
    {
        var texture = Controller.CameraManager.Capture(new Vector2Int(width, height), allowMSAA: true);
        var picture = texture.ReadBack();
        texture.DestroyNow();
        return picture;
    }

    public Picture LookFrom(Vector3 position, Vector3 target, float fieldOfView = 40)
    {
        var camera = new SceneObject("Onlooker").AddComponent(new VirtualCamera { Priority = 99, FieldOfView = fieldOfView });
        camera.Transform.Position = position;
        camera.Transform.LookAt(target);
        Wait(0.6f);
        var picture = Look();
        camera.Owner.DestroyNow();
        return picture;
    }

    /// <summary>Keeps pictures of one size in the gallery, in rows.</summary>
    public void Keep(string name, int columns, List<Picture> pictures)
    {
        var sheet = new Picture(columns * Width, (pictures.Count + columns - 1) / columns * Height);
        foreach (var (i, picture) in pictures.Index())
        {
            for (var y = 0; y < Height; y++)
                picture.Row(y).CopyTo(sheet.Row(sheet.Height - (i / columns + 1) * Height + y)[(i % columns * Width)..]);
        }

        Gallery.Keep(sheet, $"worlds/{World}-{name}");
    }

    public void Dispose() => App.Dispose();
}
