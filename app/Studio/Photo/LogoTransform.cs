namespace Kelvo.Main.Studio.Stage.Logo.View;

/// <summary>A logo's tile in the preview's picker. It has a blue rim while the logo is selected.</summary>
public sealed class LogoTransform : Page<LogoViewModel>
{
    public LogoTransform()
    {
        this[NameProperty] = Bind(logo => logo.Image.Name);
        Build(PhotoTiles.Of(Gray30, Bind(logo => logo.IsApplied), () => Model.Select(), new Element
        {
            X = Fill(3, -3), Y = Fill(3, -3),
            Children = { new Image { PreserveAspect = true, [Image.SpriteProperty] = Bind(logo => logo.Image) } },
        }));
    }
}
