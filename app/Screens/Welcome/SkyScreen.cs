using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Main.View;

/// <summary>A screen in front of the evening sky, which it draws with a copy of its own of the shared material.</summary>
public abstract class SkyScreen : Page<MainViewModel>
{
    public static readonly BindableProperty<RenderMaterial?> SplashScreenMaterialProperty =
        PropertiesOf<SkyScreen>.Declare<RenderMaterial?>(nameof(SplashScreenMaterial));

    protected SkyScreen()
    {
        X = Fill();
        Y = Fill();
        Build(new Element
        {
            Name = "Sky", X = Fill(), Y = Fill(),
            Children =
            {
                new Image { [Image.MaterialProperty] = Bind(this, screen => screen.SplashScreenMaterial) },
                new ComponentNode<Drift>(),
            },
        });
    }

    public RenderMaterial? SplashScreenMaterial
    {
        get => GetValue(SplashScreenMaterialProperty).OrNull();
        set => SetValue(SplashScreenMaterialProperty, value);
    }

    protected override void OnBindingContextChanged()
    {
        base.OnBindingContextChanged();
        if (BindingContext is ViewModel model)
            SplashScreenMaterial ??= new RenderMaterial(model.Resources.SplashScreenMaterial);
    }

    protected override void OnDestroyed()
    {
        var material = SplashScreenMaterial;
        SplashScreenMaterial = null;
        material?.Destroy();
        base.OnDestroyed();
    }

    /// <summary>Moves the sky on. All skies follow one clock, so that there is no jump from one screen to the next.</summary>
    private sealed class Drift : Component, IUpdate
    {
        /// <summary>Each step draws the whole sky anew, and changes no colour by more than its grain hides.</summary>
        private const float StepsPerSecond = 4;

        public void Update() => Owner.GetComponent<ImageGraphic>()?.Material?
            .SetFloat("_Seconds", MathF.Floor((float)Time.RealNow * StepsPerSecond) / StepsPerSecond);
    }
}
