using Kelvo.Engine.Scenes;

namespace Kelvo.Welcome;

/// <summary>Keeps the one instance of the welcome screen's set below its object.</summary>
public sealed class WelcomeShowcaseManager : Component
{
    private SceneObject? instance;

    public PreviewCameraController? PreviewCameraController =>
        instance.OrNull()?.GetComponentInTree<PreviewCameraController>(includeInactive: true);

    public void ChangeModelTemplate(SceneObject? template)
    {
        instance?.DestroyNow();
        instance = template?.Clone(Owner);
    }
}
