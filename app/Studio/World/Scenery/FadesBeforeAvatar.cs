using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace Kelvo.Studio.World;

/// <summary>
/// Fades the <see cref="VrmFigure"/> on its object while it stands between the user's avatar and the camera that follows them.
/// </summary>
public sealed class FadesBeforeAvatar : Component, ISceneLoadReceiver, ILateUpdate
{
    public const string Presence = "_Presence";

    private const string Keyword = "_DISSOLVES";

    private const float Height = 1.8f, FadeSeconds = 0.25f;

    /// <summary>A figure that is nearer than this to the avatar stands beside them.</summary>
    private const float LeastGap = 0.4f;

    private SceneController? sceneController;
    private RenderMaterial[] materials = [];
    private float presence = 1;

    public void SceneLoadCompleted(SceneController sceneController) => this.sceneController = sceneController;

    void ILateUpdate.LateUpdate()
    {
        if (materials is [] && Owner.GetComponent<VrmFigure>()?.Model is { } model)
            materials = [.. MaterialsThatFade(model)];

        var step = Time.Delta / FadeSeconds;
        presence = Math.Clamp(presence + (IsInTheWay() ? -step : step), 0, 1);
        foreach (var material in materials)
            material.SetFloat(Presence, presence);
    }

    /// <summary>They have the keyword from the start, since another shader would halt the picture at the first fading.</summary>
    private static IEnumerable<RenderMaterial> MaterialsThatFade(SceneObject model)
    {
        var parts = model.GetComponentsInTree<Renderer>();
        foreach (var material in parts.SelectMany(part => part.Materials).OfType<RenderMaterial>())
        {
            material.SetKeyword(Keyword, true);
            yield return material;
        }
    }

    private bool IsInTheWay()
    {
        if (sceneController?.CurrentVRM?.Transform is not { } avatar || !ClearSight.IsFollowing(sceneController))
            return false;

        var eye = sceneController.CameraManager.MainCamera.Transform.Position;
        var sight = avatar.TransformPoint(Vector3.UnitY * 0.9f) - eye;
        var level = sight with { Y = 0 };
        var distance = level.Length();
        var toFigure = Transform.Position - eye;
        var share = Vector3.Dot(toFigure, level) / (distance * distance);
        if (!(share > 0 && (1 - share) * distance > LeastGap))
            return false;

        // The nearer to the eye, the more of the picture a figure fills.
        var aside = ((toFigure - share * sight) with { Y = 0 }).Length();
        var overFeet = share * sight.Y - toFigure.Y;
        return aside < 0.6f - 0.3f * share && overFeet is > 0 and < Height;
    }
}
