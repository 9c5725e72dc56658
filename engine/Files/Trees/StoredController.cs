using Kelvo.Engine.Animation;

namespace Kelvo.Engine.Files;

/// <summary>A controller by its JSON, or a built-in one by its name alone.</summary>
internal sealed record StoredController(string Name, string? Json = null) : StoredResource
{
    public static StoredController Of(AnimatorController controller) => new(controller.Name, controller.OwnJson);

    /// <summary>A built-in controller is read once, with its clips, and then kept.</summary>
    public override void Prepare()
    {
        if (Json is null)
            AnimatorController.Load(Name);
    }

    public override object Make(TreeReader reader) =>
        Json is null ? AnimatorController.Load(Name) : AnimatorController.Parse(Name, Json);
}
