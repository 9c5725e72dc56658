/*
 * Sets the main, shade and highlight colours of one or more kinds of hair as one undoable step.
 * The first roll forward reads the representative colours of each kind before it paints, and
 * rolling back paints those in place of the new ones. The sealed classes differ only in the kinds
 * that they hand to the base, and a command merges only with one of exactly its own class, so
 * merged commands cover the same kinds.
 */
using Kelvo.Engine;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Restorable;
using IEventNotifier = KelvoCore.Editing.Context.IEventNotifier;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace KelvoCore.Editing.History.Command;

/// <summary>Gives some kinds of hair three colours. Undoing gives each kind the colours that its first preset had.</summary>
public abstract class HairColorCommand(Color color, Color shadeColor, Color highlightColor, params IReadOnlyList<string>[] kinds)
    : ISyncCommand
{
    /// <summary>
    /// A merge replaces this with the later command's colours, so a redo paints the merged result.
    /// </summary>
    private Memento colors = new(color, shadeColor, highlightColor);
    /// <summary>
    /// One entry for each kind, at the same index as in kinds; null until the first roll forward.
    /// </summary>
    private Memento[]? mementos;

    public void RollForwardSync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model, IEventNotifier eventNotifier)
    {
        // Must run before Paint, which overwrites the colours that are read here. On a redo the
        // first record is kept. For the kinds All and Base there are two entries, [0] for All and
        // [1] for Base.
        mementos ??= Array.ConvertAll(kinds, kind =>
        {
            model.GetRepresentativeHairColor(kind, out var main, out var shade, out var highlight);
            return new Memento(main, shade, highlight);
        });
        Paint(model, _ => colors, eventNotifier);
    }

    public void RollBackSync(
        RestorationInfo restorationInfo, AssetUpdateInfo updateInfo, Model model, IEventNotifier eventNotifier)
    {
        // Fails before anything is painted if the command has never rolled forward.
        var former = mementos ?? throw new InvalidOperationException();
        Paint(model, kind => former[kind], eventNotifier);
    }

    /// <summary>
    /// Compares the exact class: a front hair command followed by a back hair command gives false,
    /// and the two stay separate steps.
    /// </summary>
    public bool IsMergableWith(ISyncCommand command) => command.GetType() == GetType();

    public void MergeAndRollForwardSync(
        RestorationInfo restorationInfo, ISyncCommand command, Model model, IEventNotifier eventNotifier)
    {
        // Only the new colours are taken over and mementos stays. After red, green and blue have
        // merged into one command, a roll back returns to what was there before red.
        colors = IsMergableWith(command)
            ? ((HairColorCommand)command).colors
            : throw new InvalidOperationException("The two commands cannot be merged.");
        Paint(model, _ => colors, eventNotifier);
    }

    public override string ToString() =>
        $"{GetType().Name} (color: {colors.Color}, shadeColor: {colors.ShadeColor}, highlightColor: {colors.HighlightColor}))";

    /// <summary>
    /// Takes a function of the index, so that a roll back can pick the record of each kind by its
    /// position while a roll forward gives the same colours to all.
    /// </summary>
    private void Paint(Model model, Func<int, Memento> colorsOfKind, IEventNotifier eventNotifier)
    {
        for (var kind = 0; kind < kinds.Length; kind++)
        {
            var (main, shade, highlight) = colorsOfKind(kind);
            Model.SetHairColor(model.Transferables, kinds[kind], main, shade, highlight);
        }

        // Sent once, after the last kind is painted. Colours alone ask for no avatar update.
        eventNotifier.NotifyNeedsUpdate();
    }

    private readonly record struct Memento(Color Color, Color ShadeColor, Color HighlightColor);
}

/// <summary>Colours hair that is one piece, and the scalp under it.</summary>
public sealed class SetAllHairColorCommand(Color color, Color shadeColor, Color highlightColor)
    : HairColorCommand(color, shadeColor, highlightColor, HairKind.All, HairKind.Base);

/// <summary>Colours the back hair, and the scalp under it.</summary>
public sealed class SetBackHairColorCommand(Color color, Color shadeColor, Color highlightColor)
    : HairColorCommand(color, shadeColor, highlightColor, HairKind.Back, HairKind.Base);

/// <summary>Colours the front hair alone.</summary>
public sealed class SetFrontHairColorCommand(Color color, Color shadeColor, Color highlightColor)
    : HairColorCommand(color, shadeColor, highlightColor, HairKind.Front);

/// <summary>Colours all hair that is worn.</summary>
public sealed class SetHairSetColorCommand(Color color, Color shadeColor, Color highlightColor)
    : HairColorCommand(color, shadeColor, highlightColor, HairKind.All, HairKind.Front, HairKind.Back, HairKind.Base);
