/*
 * Pairs a swatch's changeable colour with a fixed id and converts both to and from their stored
 * form; a colour given without an id gets a new GUID.
 */
namespace Kelvo.Main.ModelEditor.ColorItem;

/// <summary>The colour of one swatch.</summary>
public sealed class ColorItemModel(string id, Color color)
{
    public readonly string id = id;
    public Color color = color;

    public ColorItemModel(Color color) : this($"{Guid.NewGuid():N}", color)
    {
    }

    public static ColorItemModel CreateWithPersistencyState(Stored.ColorItem colorItem) => new(colorItem.Id, colorItem.Color);

    public Stored.ColorItem ToPersistencyState() => Stored.ColorItem.Create(id, color);
}
