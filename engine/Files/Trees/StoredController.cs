using Kelvo.Engine.Animation;

namespace Kelvo.Engine.Files;

/// <summary>A controller by its JSON, or a built-in one by its name alone.</summary>
internal sealed record StoredController(string Name, string? Json = null) : StoredResource
{
    public static StoredController Of(AnimatorController controller) => new(controller.Name, controller.OwnJson);

    public override object Make(TreeReader reader) =>
        Json is null ? AnimatorController.Load(Name) : AnimatorController.Parse(Name, Json);
}
