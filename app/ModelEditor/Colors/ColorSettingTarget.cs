/*
 * Counts the colour writes that reach the character, so that a cancel can tell whether there is a
 * run to undo. SetColor passes a colour to the subclass's Write and counts it; the count grows
 * until ResetSetCount starts a new run, since CancelColor leaves it as it is.
 */
using KelvoCore.Editing;

namespace Kelvo.Main.ModelEditor.ColorCollection;

/// <summary>A palette's target that lies in an editing context.</summary>
public abstract class ColorSettingTarget(Context context) : ColorCollectionViewModel.IColorSettingTarget
{
    private int setCount;

    protected Context Context { get; } = context;

    public abstract Color GetColor();

    public void SetColor(Color color)
    {
        if (!Context.IsEditable)
            return;

        Write(color);
        setCount++;
    }

    public void CancelColor(Action onSuccess, Action<Exception> onError)
    {
        // A single write is not undone: the picker's first one only repeats the colour that was
        // there.
        if (setCount > 1 && Context.CanUndo && Context.IsEditable)
            Context.UndoAsync(onSuccess, onError);
    }

    public void ResetSetCount() => setCount = 0;

    protected abstract void Write(Color color);
}

/// <summary>One colour of whichever group of a type the character wears.</summary>
public sealed class ColorParameterSettingTarget(Context context, string transferableGroupType, string editKey)
    : ColorSettingTarget(context)
{
    /// <summary>
    /// The group is looked up at each call, so the target follows a change of what is worn.
    /// </summary>
    public override Color GetColor() => Context.GetColorParameter(Context.RequireGroupOfType(transferableGroupType), editKey);

    protected override void Write(Color color) =>
        Context.SetColorParameter(Context.RequireGroupOfType(transferableGroupType), [new(editKey, color)]);
}
