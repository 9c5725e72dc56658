/*
 * Reads the sizes of a model's toon outlines and springs once, in the field initializers, and
 * writes them back multiplied by a scale. Apply starts from the remembered values and not from the
 * present ones, so calls in a row do not build up, and Apply(1) brings back what was read. An
 * instance must therefore be made while the model still has its own values; ARPlayer first applies
 * 1 to the former instance, since models may share materials.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.AR;

/// <summary>
/// The values of a model that are measured in the world and do not follow its scale by themselves: outline widths, spring
/// forces and their spheres. It remembers them as they are when it is made.
/// </summary>
internal sealed class ModelProportions(SceneObject model)
{
    private const string OutlineWidth = "_OutlineWidth";

    /// <summary>
    /// A material that several renderers share is listed once for each, which does no harm: the
    /// same width is read and later written.
    /// </summary>
    private readonly (RenderMaterial Material, float Width)[] outlines =
    [
        .. ToonMaterialsOf(model)
            .Where(material => material.HasKeyword("MTOON_OUTLINE_WIDTH_WORLD"))
            .Select(material => (material, material.GetFloat(OutlineWidth))),
    ];

    private readonly (SpringBone Spring, float Gravity, float Stiffness, float HitRadius)[] springs =
    [
        .. model.GetComponentsInTree<SpringBone>(includeInactive: true)
            .Select(spring => (spring, spring.GravityPower, spring.Stiffness, spring.HitRadius)),
    ];

    private readonly (SpringCollider Sphere, Vector3 Offset, float Radius)[] spheres =
    [
        .. model.GetComponentsInTree<SpringColliderGroup>(includeInactive: true)
            .SelectMany(group => group.Colliders)
            .Select(sphere => (sphere, sphere.Offset, sphere.Radius)),
    ];

    /// <summary>
    /// The query is lazy, so each enumeration walks the tree again; hidden renderers count too.
    /// </summary>
    public static IEnumerable<RenderMaterial> ToonMaterialsOf(SceneObject model) =>
        model.GetComponentsInTree<Renderer>(includeInactive: true)
            .SelectMany(renderer => renderer.Materials)
            .OfType<RenderMaterial>()
            .Where(material => material.Shader.Name == Shader.ToonName);

    public void Apply(float scale)
    {
        foreach (var (material, width) in outlines)
            material.SetFloat(OutlineWidth, scale * width);

        // With a stiffness of 0.8 when read, a scale of 0.5 gives 0.4, and a later scale of 2
        // gives 1.6.
        foreach (var (spring, gravity, stiffness, hitRadius) in springs)
        {
            spring.GravityPower = scale * gravity;
            spring.Stiffness = scale * stiffness;
            spring.HitRadius = scale * hitRadius;
        }

        foreach (var (sphere, offset, radius) in spheres)
        {
            sphere.Offset = scale * offset;
            sphere.Radius = scale * radius;
        }
    }
}
