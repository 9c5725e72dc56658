/*
 * Stores a sprite as a reference to its texture plus its packed region and border. Make resolves
 * the texture first, and Single rejects a region or border that is not exactly one value.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Files;

/// <summary>A sprite in a <see cref="TreeFile"/>; sprites of one texture share it there too.</summary>
internal sealed record StoredSprite(string Name, string Texture, float PixelsPerUnit, byte[] Region, byte[] Border)
    : StoredResource
{
    /// <summary>
    /// A sprite whose texture is null cannot be stored.
    /// </summary>
    public static StoredSprite Of(Sprite sprite, TreeWriter writer) => new(
        sprite.Name, writer.ReferenceTo(sprite.Texture ?? throw new NotSupportedException($"{sprite} has lost its texture.")),
        sprite.PixelsPerUnit, Pack(sprite.Region), Pack(sprite.Border));

    public override object Make(TreeReader reader) =>
        new Sprite(reader.Resolve<Texture2D>(Texture), PixelsPerUnit, Unpack<Rect>(Region).Single())
        {
            Name = Name,
            Border = Unpack<Padding>(Border).Single(),
        };
}
