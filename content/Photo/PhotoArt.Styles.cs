using Kelvo.Engine.PostProcessing;
using Kelvo.Studio.PostProcessing;
using Kelvo.Studio.World.Common;

namespace Kelvo.Content.Photo;

public sealed partial class PhotoArt
{
    /// <summary>The filters that are made of the effects which no look uses.</summary>
    private PostProcessProfile[] Styles() =>
    [
        Profile(
            "Portrait",
            new DepthOfField { aperture = Set(1.8f), kernelSize = Set(KernelSize.Large) },
            new Bloom { diffusionIntensity = Set(0.2f) },
            new LUT { lutTexture = Image("tables/Natural.png") },
            new Vignette { intensity = Set(0.15f) }),
        Profile("Clarity", new HDRLike { blend = Set(0.7f) }, new ColorAdjustment { saturation = Set(0.12f) }),
        Profile(
            "Cinema",
            new ChromaticAberration { intensity = Set(0.2f) },
            new Bloom { bloomIntensity = Set(0.3f), bloomThreshold = Set(0.9f) },
            new ColorAdjustment { brightness = Set(-0.11f), contrast = Set(0.2f), saturation = Set(0.1f) },
            new LUT { lutTexture = Image("tables/SoftFilm.png") },
            new Frame { frameMode = Set(FrameMode.CinemaBlack), width = Set(0.12f) }),
        Profile(
            "Cel",
            new PostProcessOutline { outlineColor = Set(new Color(0.16f, 0.1f, 0.2f, 0.9f)) },
            new Fxaa(),
            new ComicLike { gammaIn = Set(0.8f), gammaOut = Set(1.1f), levels = Set(8), lineAlpha = Set(0.25f) }),
        Profile(
            "Video tape",
            new VHS
            {
                staticNoise = Set(0.25f), saturation = Set(0.15f), chroma = Set(0.4f), tapeArtifacts = Set(0.5f),
                textureNoise = Image("noise.png"),
            }),
        Profile("Pencil", new Sketch { textureNoise = Image("noise.png") }, OverlayOf("paper", LayerMode.Multiply, 0.4f)),
        Profile("Print", new Halftone { toneSize = Set(4.5f) }, new Frame { frameMode = Set(FrameMode.Comic) }),
        Profile("Pixel art", new Posterize { pixelRatio = Set(0.25f), levels = Set(1 / 6f), dither = Set(0.6f) }),
        Profile("Dot matrix", new HDRLike(), new Gameboy(), new Frame { frameMode = Set(FrameMode.RoundedBlack) }),
        Profile("One bit", new OSSeven { pixelRatio = Set(0.5f) }),
    ];
}
