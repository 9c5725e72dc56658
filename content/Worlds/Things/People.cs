/*
 * Makes each figure that a world's places list by matching its id to a method of Townspeople, then
 * moves and turns it from the origin, where that method leaves it.
 */
using Kelvo.Engine.Scenes;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Puts the townspeople in their places.</summary>
internal static class People
{
    public static void AddTo(WorldScene world, Townspeople townspeople)
    {
        foreach (var person in world.Places.Figures)
        {
            // Ids must equal the method names exactly, so renaming a method changes the id that
            // the places need.
            Func<SceneObject, SceneObject> make = person.Id switch
            {
                nameof(Townspeople.Tavo) => townspeople.Tavo,
                nameof(Townspeople.Reader) => townspeople.Reader,
                nameof(Townspeople.Dancer) => townspeople.Dancer,
                nameof(Townspeople.Dreamer) => townspeople.Dreamer,
                _ => throw new InvalidDataException($"Nobody is called \"{person.Id}\"."),
            };
            var figure = make(world.Root("People")).Transform;
            figure.Position = person.Position;
            figure.EulerAngles = new Vector3(0, person.Yaw.Degrees, 0);
        }
    }
}
