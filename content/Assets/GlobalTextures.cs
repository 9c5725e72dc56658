using Kelvo.Content.Packing;

namespace Kelvo.Content.Assets;

/// <summary>The two textures that a whole character shares, painted here because they are only formulas.</summary>
internal static class GlobalTextures
{
    /// <summary>The highlight picture of hair that has no highlight.</summary>
    public const string Black = "Black";

    /// <summary>The reflection of a soft light from above, for leather and metal.</summary>
    public const string Gloss = "Gloss";

    private const int GlossSide = 128;

    /// <summary>Adds the global resource definition and returns its id.</summary>
    public static string Add(Pack pack, TextureAssets textures)
    {
        var black = new Pb.GlobalResourceStaticTexture
        {
            SourceTextureId = textures.Add(Black, Png.Paint(4, 4, (_, _) => Color.Black), null, Pb.TextureUsage.Color),
        };
        var gloss = new Pb.GlobalResourceMatcapTexture
        {
            SourceTextureId = textures.Add(Gloss, Png.Paint(GlossSide, GlossSide, PaintGloss), null, Pb.TextureUsage.Matcap),
            BaseColor = Color.White.ToKelvo(),
            Strength = 1,
        };
        return pack.AddAsset("Recipes/Common.globalresourcedefinition", new Pb.GlobalResourceDefinition
        {
            Textures =
            {
                new Pb.GlobalResourceTexture { Key = Black, ObjectName = Black, StaticTexture = black },
                new Pb.GlobalResourceTexture { Key = Gloss, ObjectName = Gloss, MatcapTexture = gloss },
            },
        });
    }

    private static Color PaintGloss(int x, int y)
    {
        var fromLight = Vector2.Distance(new Vector2(x, y) / GlossSide, new Vector2(0.6f, 0.8f));
        return Color.Lerp(Color.Black, new Color(0.07f, 0.07f, 0.08f), MathF.Exp(-fromLight * fromLight * 25));
    }
}
