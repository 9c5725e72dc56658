/*
 * Sends single pointer events to the character editor and counts the drawn frames until the
 * picture no longer changes. Run takes one program through body, face, colours, hair and clothing.
 * DragKnob and DragPicker go through Drag, and TryOn goes through Tap; both ways end in
 * FramesUntilShown, which compares pictures of the model area. Each step starts from the screen
 * and the character that the step before left, so the order of clicks in Run matters: the clothing
 * is opened for editing after the character has been saved.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Software;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.UI;

namespace Kelvo.Bench.Editor;

/// <summary>
/// How many frames pass between the pointer's event and the finished picture of the character, that of the event counted as
/// the first. The frames are paced as in a window at 60 Hz, but the clock of the animations stands still.
/// </summary>
internal static class DelayMeasures
{
    /// <summary>
    /// A slider drag covers 150 units, so each of its 20 moves shifts the pointer by 7.5. The
    /// pickers use 8 moves over 0.9 of the height, about 0.11 each.
    /// </summary>
    private const int MovesInADrag = 20;

    [Measure("editor-delay")]
    private static void Run(Report report)
    {
        using var program = EditorMeasures.OpenEditor();
        var host = program.Host;

        program.Click("Body");
        DragKnob("slider of the height");
        program.Click("Face");
        program.Click(program.CategoryCell("EyeSurrounding"));
        DragKnob("slider of the eyes");

        program.Click(program.CategoryCell("EyeballSet"));
        program.Click("EyeColorSetAddItemCellTransform");
        DragPicker("irises");
        program.Click("Confirm");
        program.Click(program.CategoryCell("Eyebrow"));
        DragPicker("brows");
        program.Click("Hair");
        DragPicker("hair");

        TryOn(5, "HairFront", "HairBack");
        TryOn(8, "HairSet");
        program.Click("Face");
        TryOn(5, "FaceSet", "EyeSet", "EyeballSet", "Eyebrow", "Cheek");
        program.Main.SaveModelAsNewCharacter("Hinata");
        program.Settle();
        program.Main.EditSelectedClothing();
        program.Settle();
        TryOn(5, "ClothingSet", "Tops", "Bottoms", "Socks", "Shoes");

        void DragKnob(string what)
        {
            var knob = program.FindAll("Knob")[0].WorldArea.Center;
            Drag(what, knob, knob + new Vector2(150, 0));
        }

        void DragPicker(string what)
        {
            program.Click("ColorAddItemCellTransform");
            Drag(
                $"picker of the {what}",
                program.PointIn("SaturationValue", new(0.9f, 0.1f)), program.PointIn("SaturationValue", new(0.9f, 1)),
                moves: 8);
            program.Click("Confirm");
        }

        void Drag(string what, Vector2 from, Vector2 to, int moves = MovesInADrag)
        {
            WaitForDetail();
            host.MouseDown(from);
            // Counts from 1, since a move 0 would go to where the pointer already is, change
            // nothing and make FramesUntilShown throw. The last move lands exactly on the end
            // point.
            var slowest = Enumerable.Range(1, moves)
                .Max(move => FramesUntilShown(program, new MouseMoved(Vector2.Lerp(from, to, (float)move / moves))));
            host.MouseUp(to);
            program.Settle();
            report.Count($"{what}, slowest move", slowest, 1, "frames");
        }

        void TryOn(int limit, params string[] categories)
        {
            foreach (var category in categories)
            {
                program.Click(program.CategoryCell(category));
                EditorMeasures.WaitForThumbnails(program);
                // The list of presets not yet selected is fixed before the first tap, because the
                // taps themselves change the selection that the filter reads. The selected one is
                // left out, as choosing it again may change nothing.
                var frames = program.Presets.Where(preset => !preset.Option.IsSelected).ToList()
                    .ConvertAll(preset => Tap(program.Reveal(preset.Cell)));
                report.Count($"{category}, slowest of {string.Join(' ', frames)}", frames.Max(), limit, "frames");
            }
        }

        int Tap(UIRect cell)
        {
            // The press is sent before the count begins, so that only the frames after the release
            // are counted.
            WaitForDetail();
            host.MouseDown(cell.WorldArea.Center);
            var frames = FramesUntilShown(program, new MouseButtonChanged(MouseButton.Left, false, cell.WorldArea.Center));
            program.Settle();
            return frames;
        }

        // A software rasteriser gets simpler meshes after a while, and their few other pixels would pass for a late edit.
        void WaitForDetail()
        {
            for (var i = 0; i < MeshDetail.CalmDrawings; i++)
                host.StepAndDraw();

            MeshDetail.WaitForAll();
        }
    }

    private static int FramesUntilShown(RunningProgram program, InputEvent input)
    {
        var area = program.Find("ModelArea").WorldArea;
        // Taken before the input is sent. As no animation time passes between the pictures, a
        // difference can be put down to the input.
        var before = DrawCharacter();
        List<Picture> pictures = [];
        program.Host.Send(input);
        // Ends after three frames in a row without loading; a loading frame sets the count back to
        // 0. If the editor loads after pictures 1 and 2 only, pictures 3, 4 and 5 are the calm
        // ones, and five are kept.
        for (var calmFrames = 0; calmFrames < 3; calmFrames = program.Editor.IsLoading ? 0 : calmFrames + 1)
            pictures.Add(DrawCharacter());

        // Without this check an input that does nothing would match at the first picture and pass
        // as the best result, one frame.
        if (Gallery.Difference(before, pictures[^1], tolerance: 1) == 0)
            throw new InvalidOperationException($"{input} in {program.Editor.SelectedCategory?.Name} has changed nothing.");

        // The first picture equal to the final one ends the delay: if it is the third, its index 2
        // gives 3 frames. A match is sure to be found, as the last picture equals itself.
        return 1 + pictures.FindIndex(picture => Gallery.Difference(pictures[^1], picture, tolerance: 1) == 0);

        // The buttons at both sides are left out: undo changes its colour sooner than the character does.
        Picture DrawCharacter() => program.Host.DrawInRealTime(seconds: 0)
            .Crop((int)(area.Min.X + area.Width / 5), (int)area.Min.Y, (int)(area.Width * 0.6f), (int)area.Height);
    }
}
