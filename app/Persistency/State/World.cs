/*
 * Records tutorial progress, the animation data version and the clips used. Verify ties the last
 * two together, and the schema update returns a new record with the clips cleared.
 */
using System.Text.Json.Serialization;

namespace Kelvo.Persistency.State;

/// <summary>An account's progress on the world stages.</summary>
public sealed class World
{
    private World()
    {
    }

    [JsonInclude, JsonPropertyName("_isTutorialCompleted")]
    public bool IsTutorialCompleted { get; private set; }

    [JsonInclude, JsonPropertyName("_animationDataVersion")]
    public int AnimationDataVersion { get; private set; }

    /// <summary>A file may leave it out while <see cref="AnimationDataVersion"/> is below 1.</summary>
    [JsonInclude, JsonPropertyName("_usedNewClips")]
    public string[]? UsedNewClips { get; private set; }

    /// <summary>
    /// Starts at version 0 with an empty list rather than null.
    /// </summary>
    public static World CreateNew() => Create(false, 0, []);

    public static World Create(bool isTutorialCompleted, int animationDataVersion, IEnumerable<string> usedNewClips) => new()
    {
        IsTutorialCompleted = isTutorialCompleted, AnimationDataVersion = animationDataVersion, UsedNewClips = [.. usedNewClips],
    };

    /// <summary>
    /// With version 0 a missing list passes; from 1 on it is refused.
    /// </summary>
    public void Verify() =>
        Rule.Require(AnimationDataVersion < 1 || UsedNewClips is not null, "The list of used clips is missing.");

    /// <summary>
    /// Carries over the tutorial flag and version but never reads the old list, which may be null.
    /// </summary>
    internal static World UpdateSchemaToVersion4(World world) =>
        Create(world.IsTutorialCompleted, world.AnimationDataVersion, []);
}
