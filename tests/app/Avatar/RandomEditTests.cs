/*
 * Applies seeded random edits to a character while its avatar is being built, then compares that
 * avatar with one built from a deep copy of the model. Edit makes one edit and returns a label for
 * the story, and HandRunAvatar advances a LiveAvatar's pass by hand, so that edits and break-offs
 * can fall in the middle of it. After each round both avatars are settled, posed at the same
 * moment of the clip and described. Image reads fail at random meanwhile, so the log may hold
 * those errors but no others.
 */
using System.Collections;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Editing;

namespace Kelvo.Tests;

/// <summary>
/// Whatever is edited and whenever, the avatar ends as one built afresh from the same document. Nothing is left out of the
/// comparison: no edit of the starter content merges into a default material, or changes springs or bones under an old id.
/// </summary>
public sealed class RandomEditTests : IDisposable
{
    // One moment of a clip that moves body and face: neither may rub off on what is built.
    private readonly AnimatorController controller =
        AnimatorController.Parse("Laugh", """{ "layers": [{ "states": [{ "name": "Pose", "clip": "f-laugh" }] }] }""");

    private readonly TestHost host = new();
    /// <summary>
    /// Labels of the edits so far, across the rounds; a failing comparison quotes the last 12.
    /// </summary>
    private readonly List<string> story = [];

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("F00", 104)]
    [InlineData("M00", 8)]
    public void After_any_edits_at_any_moment_the_avatar_equals_one_built_afresh(string modelType, int seed)
    {
        // Two generators, because mishaps is drawn from whenever an image read may fail. With one
        // for both, the number of reads would shift the sequence of edits.
        var (random, mishaps) = (new Random(seed), new Random(seed));
        using var character =
            new StarterCharacter(host, modelType, storage => FlakyImages.Before(storage, () => mishaps.Next(3) == 0));
        var context = character.Context;
        using var edited = new HandRunAvatar(host, context, controller);
        var editsWhileLoading = 0;

        // Each kind of preset has a round in which most edits are its own: what the others rebuild would hide its faults.
        var subjects = character.Presets.Select(preset => preset.transferableGroupType).Distinct().ToArray();
        random.Shuffle(subjects);
        foreach (var subject in subjects)
        {
            for (var edits = random.Next(2, 7); edits > 0; edits--)
            {
                // Counts edits made while the pass waits for something. The check at the end keeps
                // the test from passing without having covered that case.
                editsWhileLoading += edited.IsWaiting ? 1 : 0;
                story.Add(Edit(character, random, random.Next(5) > 0 ? subject : random.GetItems(subjects, 1)[0]));

                // A pass has some 160 steps. Now and then it is broken off.
                edited.Run(steps: random.Next(200), stopsToWait: random.Next(2) == 0);
                if (random.Next(6) == 0)
                    edited.BreakOff();
            }

            edited.Settle();
            // The deep clone keeps the two avatars from sharing a model. The storage is shared, so
            // reads for the fresh avatar can fail as well and have to be retried.
            var copy = new Context(
                context.RestorationInfo, context.UpdateInfo, context.ActiveModel.CloneSpecificDeep(), modelType);
            using var fresh = new HandRunAvatar(host, copy, controller);
            fresh.Settle();
            var (expected, actual) = (fresh.Describe(), edited.Describe());
            AssertSame(expected.Lines, actual.Lines);
            Assert.Equal(expected.ColliderRadii, actual.ColliderRadii, (a, b) => MathF.Abs(a - b) < 1e-5f);
        }

        Assert.True(editsWhileLoading > 0);
        Assert.All(host.Errors, error => Assert.Contains(FlakyImages.Failure, error.Text));
    }

    /// <summary>Makes any one edit, to presets of <paramref name="groupType"/> where that applies, and tells which.</summary>
    private string Edit(StarterCharacter character, Random random, string groupType)
    {
        var context = character.Context;
        var group = context.GetTransferableGroupIdOfType(groupType);
        var parameters = group is null ? [] : context.GetParametersForTransferableGroup(group);
        // A case whose guard is false falls through to the default, which loads a preset. With
        // nothing to undo, for example, 6 and 7 load one, as do 0 to 4 for a group without
        // parameters; 14 and 15 do so in any event.
        switch (random.Next(16))
        {
            case < 5 when parameters.Count > 0:
                var parameter = Any(parameters.Values);
                if (parameter.Type == TransferableGroupEditableElementType.Color)
                    context.SetColorParameter(group!, [new(parameter.Key, AnyColor())]);
                else
                    context.SetBoneTransformParameter(group!, [new(parameter.Key, random.NextSingle())]);

                return parameter.Key;
            case 5:
                var dye = Any<Action<Color, Color, Color>>(
                    [context.SetHairSetColor, context.SetAllHairColor, context.SetFrontHairColor, context.SetBackHairColor]);
                dye(AnyColor(), AnyColor(), AnyColor());
                return dye.Method.Name;
            case 6 or 7 when context.CanUndo:
                host.Await(context.UndoAsync);
                return "undo";
            case 8 or 9 or 10 when context.CanRedo:
                host.Await(context.RedoAsync);
                return "redo";
            case 11 or 12:
                var type = TransferableType.Of(context.ModelType, groupType.Split('.')[^1]);
                host.Await((done, fail) => context.RemoveTransferablesWithType([type], done, fail));
                return $"off with {type}";
            case 13 when random.Next(2) == 0:
                var end = Any<Action>([context.CommitAndEndEditing, context.DiscardAndEndEditing]);
                end();
                context.BeginEditing();
                return end.Method.Name;
            default:
                // At least one preset matches, since the group types were taken from these same
                // presets. Any depends on that: GetItems throws when there is nothing to choose
                // from.
                var preset = Any(character.Presets.Where(preset => preset.transferableGroupType == groupType));
                var (keepsShape, keepsColors) = (random.Next(2) == 0, random.Next(2) == 0);
                host.Await((done, fail) =>
                    context.LoadAndReplaceTransferableGroup(preset.id, [], [], keepsShape, keepsColors, done, fail));
                return preset.resourceName;
        }

        T Any<T>(IEnumerable<T> choices) => random.GetItems(choices.ToArray(), 1)[0];

        Color AnyColor() => new(random.NextSingle(), random.NextSingle(), random.NextSingle());
    }

    /// <summary>
    /// Order and number of the lines count for equality. The message shows the first line that only
    /// one side has, so both places stay blank when the sides differ just in order or repetition.
    /// </summary>
    private void AssertSame(string[] fresh, string[] edited)
    {
        if (fresh.SequenceEqual(edited))
            return;

        Assert.Fail($"""
            After {string.Join(", ", story.TakeLast(12))}
            built afresh ({fresh.Length} lines): {fresh.Except(edited).FirstOrDefault()}
            edited ({edited.Length} lines): {edited.Except(fresh).FirstOrDefault()}
            """);
    }

    /// <summary>Runs passes by the step instead of by the clock, so that edits fall between any two steps.</summary>
    private sealed class HandRunAvatar : IDisposable
    {
        private readonly SceneObject origin = new("Origin");
        private readonly TestHost host;
        private readonly AnimatorController controller;
        private readonly LiveAvatar avatar;
        private IEnumerator? pass;

        public HandRunAvatar(TestHost host, Context context, AnimatorController controller)
        {
            this.host = host;
            this.controller = controller;
            avatar = new LiveAvatar(context, KelvoCoreShaderLibrary.Create(), origin);
        }

        /// <summary>
        /// A pass yields null for a plain step and an object when it has to wait; without a pass
        /// there is nothing to wait for.
        /// </summary>
        public bool IsWaiting => pass?.Current is not null;

        private bool HasWork => pass is not null || avatar.Context.NeedsUpdate || avatar.HasNewTextures;

        /// <summary>
        /// Only steps without a wait use up the budget. At a wait it either returns, leaving the
        /// pass where it is for the next call, or steps the host and tries again. A pass that ends
        /// is followed by a new one while work and budget remain, so one call can span several
        /// passes.
        /// </summary>
        public void Run(int steps, bool stopsToWait)
        {
            while (steps > 0 && HasWork)
            {
                pass ??= avatar.Update(() => controller, () => { });
                if (!pass.MoveNext())
                    pass = null;

                if (!IsWaiting)
                    steps--;
                else if (stopsToWait)
                    return;
                else
                    host.Step();
            }
        }

        /// <summary>
        /// Disposing an iterator runs its finally blocks, which dropping the reference would not
        /// do. The next Run starts a new pass if there is still work.
        /// </summary>
        public void BreakOff()
        {
            (pass as IDisposable)?.Dispose();
            pass = null;
        }

        /// <summary>
        /// Run returns at each wait, so that StepUntil moves the host on. Textures still loading
        /// count as unfinished, because their arrival makes new work.
        /// </summary>
        public void Settle() => host.StepUntil(() =>
        {
            Run(steps: 1000, stopsToWait: true);
            return !HasWork && !avatar.IsLoadingTextures;
        });

        public AvatarDescription Describe()
        {
            host.Step();
            var animator = origin.GetComponent<Animator>()!;
            // Playing from a fixed point and updating by 0 seconds gives both avatars the same
            // pose, however much time each has spent being built.
            animator.Play("Pose", normalizedTime: 0.4f);
            animator.Update(0);
            return new AvatarDescription(origin);
        }

        public void Dispose()
        {
            avatar.Dispose();
            origin.DestroyNow();
        }
    }
}
