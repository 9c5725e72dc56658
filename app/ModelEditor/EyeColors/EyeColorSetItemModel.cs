/*
 * Holds one pair of iris colours under a fixed id; the colours must stay fields, since
 * EyeColorSetItemViewModel passes them by ref to Set, which a property would not allow.
 */
namespace Kelvo.Main.ModelEditor.EyeColorSet;

/// <summary>A colour for each iris.</summary>
public sealed class EyeColorSetItemModel(string id, Color leftEyeColor, Color rightEyeColor)
{
    public readonly string id = id;
    public Color leftEyeColor = leftEyeColor;
    public Color rightEyeColor = rightEyeColor;

    /// <summary>
    /// A new set gets a fresh id of 32 hex digits, whereas CreateWithPersistencyState keeps the
    /// stored one.
    /// </summary>
    public EyeColorSetItemModel(Color leftEyeColor, Color rightEyeColor)
        : this($"{Guid.NewGuid():N}", leftEyeColor, rightEyeColor)
    {
    }

    public static EyeColorSetItemModel CreateWithPersistencyState(Stored.EyeColorSetItem eyeColorSetItem) =>
        new(eyeColorSetItem.Id, eyeColorSetItem.LeftEyeColor, eyeColorSetItem.RightEyeColor);

    public Stored.EyeColorSetItem ToPersistencyState() => Stored.EyeColorSetItem.Create(id, leftEyeColor, rightEyeColor);
}
