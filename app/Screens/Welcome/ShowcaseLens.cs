using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace Kelvo.Welcome;

/// <summary>
/// Finishes the pictures of the camera on its object for the welcome page, which lays them over its own backdrop: the
/// square's edges melt away, and the whole fades in once the figure stands.
/// </summary>
public sealed class ShowcaseLens : Component, IUpdate
{
    private const float FadeSeconds = 0.5f;

    /// <summary>How much of a wide window's width the page covers with the square.</summary>
    private const float WidthShare = 0.6f;

    private Camera camera = null!;
    private RenderMaterial finish = null!;
    private RenderTexture? drawn;
    private float shown;

    [Setting]
    public VrmFigure? Figure { get; set; }

    /// <summary>The angle that the window's height shows, in degrees.</summary>
    [Setting]
    public float FieldOfView { get; set; } = 30;

    void IUpdate.Update()
    {
        camera.Enabled = camera.Target is not null && Figure is not { IsLoading: true };
        if (camera.Enabled)
            shown = MathUtil.Clamp01(shown + MathF.Min(Time.Delta, 0.1f) / FadeSeconds);

        // In a very wide window the square is higher than the window, which would cut off head and feet.
        var overhang = MathF.Max(1, WidthShare * Screen.Width / Screen.Height);
        camera.FieldOfView = MathUtil.WidenView(FieldOfView, overhang);
    }

    protected override void OnCreated()
    {
        finish = new RenderMaterial("Kelvo/Showcase");
        camera = Owner.GetComponent<Camera>()!;
        camera.Enabled = false;
        camera.AfterRender.AddListener(Finish);
    }

    protected override void OnDestroyed()
    {
        finish.DestroyNow();
        drawn?.DestroyNow();
    }

    private void Finish(RenderTexture target)
    {
        drawn ??= new RenderTexture(target.Width, target.Height) { Name = "Showcase" };
        finish.SetFloat("_Opacity", MathUtil.SmoothStep(shown));
        FullScreenPass.Draw(target, drawn);
        FullScreenPass.Draw(drawn, target, finish);
    }
}
