using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;

namespace Kelvo.Main.Studio.Logo;

/// <summary>A mark that can be stamped on a photo. It goes by its sprite's name.</summary>
public sealed class LogoModel
{
    [Setting]
    public required Sprite image { get; init; }
}

/// <summary>The marks that the photo's preview offers, in their order.</summary>
public sealed class LogoModelList : DataAsset
{
    public const string Address = "photo/logos";

    [Setting]
    public LogoModel[] Logos { get; init; } = [];
}
