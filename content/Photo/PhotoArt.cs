/*
 * Builds the filter list and the logo list of photo mode from pictures and settings in one folder,
 * and AddTo registers both. The looks are read from filters.json and turned into profiles by
 * ProfileOf; the fixed styles follow them in the same list. Profile switches on the effects of
 * both sorts. Every picture is loaded through Texture, whose dictionary lets profiles and logos
 * share one decoded texture per file.
 */
using System.Text.Json;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.UI;
using Kelvo.Main.Studio.Logo;
using Kelvo.Studio.PostProcessing;
using Frame = Kelvo.Studio.PostProcessing.Frame;
using Overlay = Kelvo.Studio.PostProcessing.Overlay;

namespace Kelvo.Content.Photo;

/// <summary>The folder <c>art/photo</c> as the filters and logos that photo mode offers.</summary>
public sealed partial class PhotoArt(string folder)
{
    private const string BundleName = "photo";

    /// <summary>The effect's warmth is this much stronger than the art's, since the slider ends at a quarter.</summary>
    private const float WarmthScale = 5;

    /// <summary>
    /// The key is the path relative to the folder, without the mipmap flag, so the first request
    /// for a file decides whether it has mipmaps. Ask for a given file with the same flag
    /// everywhere.
    /// </summary>
    private readonly Dictionary<string, Texture2D> textures = [];

    /// <summary>The looks of <c>filters.json</c>, in its order.</summary>
    public PostProcessProfile[] Looks()
    {
        // The web options match names without regard to case, and ConvertAll keeps the order of
        // the file.
        var file = File.ReadAllText(Path.Combine(folder, "filters.json"));
        return Array.ConvertAll(JsonSerializer.Deserialize<LookFile>(file, JsonSerializerOptions.Web)!.Filters, ProfileOf);
    }

    /// <summary>
    /// Each call builds new profiles, but their textures come from the shared dictionary.
    /// </summary>
    public FilterList Filters() => new() { Name = "Filters", Filters = [.. Looks(), .. Styles()] };

    public LogoModelList Logos() => new() { Name = "Logos", Logos = [Logo("mark"), Logo("outline"), Logo("wide")] };

    public void AddTo(AddressTableWriter addresses)
    {
        // The cast gives both lists the common type DataAsset, so that one loop can handle them.
        // The asset's Name is its key in the bundle as well as the target of the address, so the
        // two names must differ from each other.
        foreach (var (address, asset) in (ReadOnlySpan<(string, DataAsset)>)
            [(FilterList.Address, Filters()), (LogoModelList.Address, Logos())])
        {
            addresses.Bundle(BundleName).AddAsset(asset.Name, asset);
            addresses.Add(address, BundleName, asset.Name);
        }
    }

    /// <summary>
    /// Sets the value and its overridden flag together, so an effect's initializer cannot give one
    /// without the other.
    /// </summary>
    private static EffectParameter<T> Set<T>(T value) => new(value) { IsOverridden = true };

    private static PostProcessProfile Profile(string name, params IEnumerable<EffectSettings> effects)
    {
        var profile = new PostProcessProfile(effects) { Name = name };
        // Enables the effects that the profile holds rather than going through the argument again,
        // since a lazy sequence could yield other objects the second time. Callers therefore never
        // enable an effect themselves.
        foreach (var effect in profile.Effects)
            effect.enabled.Override(true);

        return profile;
    }

    private PostProcessProfile ProfileOf(Look look)
    {
        // These six effects belong to every look, even where a strength is zero. Warmth is scaled
        // down: 1 in the file becomes 0.2 here, and 1.25 gives the quarter at which the slider
        // ends.
        List<EffectSettings> effects =
        [
            new Bloom { diffusionIntensity = Set(look.Glow) },
            new ColorAdjustment
            {
                contrast = Set(look.Contrast), saturation = Set(look.Saturation), warmth = Set(look.Warmth / WarmthScale),
            },
            new LUT { lutTexture = Image(look.Table) },
            new Vignette { intensity = Set(look.Vignette) },
            new Grain { intensity = Set(look.Grain) },
            FrameOf(look.Id),
        ];
        // The mode's name may be in any case, but one that LayerMode lacks makes Enum.Parse throw.
        if (look.Overlay is { } overlay)
            effects.Add(OverlayOf(overlay.Picture, Enum.Parse<LayerMode>(overlay.Mode, ignoreCase: true), overlay.Strength));

        // The look's table has the tones already.
        if (look.Stylise == nameof(ComicLike))
            effects.Add(new ComicLike { levels = Set(0), lineAlpha = Set(0.85f) });
        else if (look.Stylise is not null)
            throw new InvalidDataException($"The look {look.Id} asks for the unknown style \"{look.Stylise}\".");

        // The profile takes the English name, so a look without an "en" entry fails here with
        // KeyNotFoundException.
        return Profile(look.Name["en"], effects);
    }

    /// <summary>The style that suits a look; it shows once the user widens the frame.</summary>
    private Frame FrameOf(string look) => look switch
    {
        "SoftFilm" or "Faded" => new Frame { frameMode = Set(FrameMode.Fuji), frameTexture = Image("frames/instant.png") },
        "OldFilm" => new Frame { frameMode = Set(FrameMode.CinemaBlack), frameTexture = Image("frames/film.png", true) },
        "Pastel" or "Dream" => new Frame { frameMode = Set(FrameMode.RoundedWhite) },
        "Noir" => new Frame { frameMode = Set(FrameMode.SimpleBlack) },
        "Dusk" => new Frame { frameMode = Set(FrameMode.RoundedBlack) },
        "Comic" => new Frame { frameMode = Set(FrameMode.Comic) },
        _ => new Frame(),
    };

    /// <summary>
    /// Takes the bare picture name: "paper" becomes overlays/paper.jpg.
    /// </summary>
    private Overlay OverlayOf(string picture, LayerMode mode, float strength) =>
        new() { overlayTexture = Image($"overlays/{picture}.jpg"), layerMode = Set(mode), blend = Set(strength) };

    private LogoModel Logo(string name) => new() { image = new Sprite(Texture($"logos/{name}.png", true)) { Name = name } };

    private EffectParameter<Texture2D?> Image(string file, bool hasMipmaps = false) => Set<Texture2D?>(Texture(file, hasMipmaps));

    private Texture2D Texture(string file, bool hasMipmaps)
    {
        // A hit returns before the file is read, so noise.png, which two styles use, is decoded
        // once.
        if (textures.TryGetValue(file, out var known))
            return known;

        var texture = Texture2D.Decode(File.ReadAllBytes(Path.Combine(folder, file)), hasMipmaps);
        texture.Name = Path.GetFileNameWithoutExtension(file);
        // The comparison is with the exact relative path, so a renamed or moved picture that has
        // to tile must be changed here too; otherwise it is clamped.
        texture.Wrap = file is "noise.png" or "frames/film.png" ? TextureWrap.Repeat : TextureWrap.Clamp;
        return textures[file] = texture;
    }

    private sealed record LookFile(Look[] Filters);

    /// <summary>
    /// A look may leave out Stylise and Overlay, which are then null. A number that is left out
    /// becomes 0 and raises no error.
    /// </summary>
    private sealed record Look(
        string Id, Dictionary<string, string> Name, string Table, float Glow, float Vignette, float Grain, float Warmth,
        float Saturation, float Contrast, string? Stylise, LookOverlay? Overlay);

    private sealed record LookOverlay(string Picture, string Mode, float Strength);
}
