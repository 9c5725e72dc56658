using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Engine.UI;
using Kelvo.Studio;
using Kelvo.Studio.World;
using Kelvo.Studio.World.TimeLine;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Worlds;

/// <summary>The scene in which a <see cref="Bystander"/> greets a visitor while its words are typed on the screen.</summary>
internal static class Greeting
{
    private const float Reach = 1.1f, Seconds = 6, CornerRadius = 6;

    /// <param name="words">Two short lines, English and Japanese: a scene has one text for all readers.</param>
    public static void AddTo(SceneObject bystander, string words)
    {
        var scene = new SceneObject("Greeting", bystander) { Layer = Layers.Named(StageLayers.IgnoreRaycast) };
        scene.AddComponent(new SphereCollider { IsTrigger = true, Center = Vector3.UnitY, Radius = Reach });

        // A canvas is laid out in the screen's pixels, so it cannot hang below a figure that is moved and turned.
        var outsidePhotos = new SceneObject($"{bystander.Name}'s words", bystander.Parent);
        outsidePhotos.AddComponent<PhotoModeActivityToggle>();
        var (caption, text) = Caption(outsidePhotos);
        text.AddComponent(new TimelineDialog { Dialog = words });
        var director = scene.AddComponent(new TimelineDirector
        {
            Tracks =
            [
                new() { Kind = TrackKind.Activation, Binding = caption, Clips = [new() { Duration = Seconds }] },
                new() { Kind = TrackKind.Control, Clips = [new() { Duration = Seconds, Target = text }] },
                new() { Kind = TrackKind.Control, Clips = [new() { Duration = Seconds, Target = bystander }] },
            ],
        });
        scene.AddComponent(new TimelineTrigger { Trigger = Trigger.OnPlayerEnter, PlayableDirector = director });
    }

    private static (SceneObject Canvas, SceneObject Text) Caption(SceneObject parent)
    {
        var canvas = new UIRect();
        _ = new SceneObject("Caption", canvas, parent, active: false);
        canvas.Owner.AddComponent(new UICanvas { SortOrder = 1 });
        canvas.Owner.AddComponent<HiddenWhileCovered>();
        var card = UIRect.Create("Card", canvas).Fix(Axis.X, 146).Fix(Axis.Y, 28, anchor: 1, position: -34, pivot: 1);
        card.Owner.AddComponent(new UI.CornerRadius
        {
            Sprite = Sprite.Arc, Color = Color.White with { A = 0.92f }, TakesHits = false,
            TopLeft = CornerRadius, TopRight = CornerRadius, BottomRight = CornerRadius, BottomLeft = CornerRadius,
        });
        var text = UIRect.Create("Text", card).Span(Axis.X, 9, -9).Span(Axis.Y, 5, -5).Owner;
        text.AddComponent(new TextGraphic { FontSize = 6, LineSpacing = 1.2f, Color = UI.Colors.Gray80, TakesHits = false });
        return (canvas.Owner, text);
    }
}
