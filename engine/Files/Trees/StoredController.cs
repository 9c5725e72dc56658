using Kelvo.Engine.Animation;

namespace Kelvo.Engine.Files;

/// <summary>A built-in controller, by its name.</summary>
internal sealed record StoredController(string Name) : StoredResource
{
    public static StoredController Of(AnimatorController controller) => AnimatorController.Load(controller.Name) == controller
        ? new StoredController(controller.Name)
        : throw new NotSupportedException($"The controller \"{controller.Name}\" is not the built-in one.");

    public override object Make(TreeReader reader) => AnimatorController.Load(Name);
}
