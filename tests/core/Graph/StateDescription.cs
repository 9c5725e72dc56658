/*
 * Turns an avatar state into a list of text lines, so that two states can be compared and a
 * difference read from the line where it occurs. The public method writes the bones first and then
 * the parts, and each part goes on to its mesh, blend shapes, materials and textures through the
 * overload for that type. Long arrays and pixels are shortened to a hash.
 */
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Context.State;

namespace KelvoCore.Tests.Graphs;

/// <summary>
/// Spells out an avatar state in names, values and pixels, without the ids and revisions that differ between graphs.
/// </summary>
internal static class StateDescription
{
    public static List<string> Describe(this AvatarState state) =>
        [.. Describe(state.GetSkeleton().RootBone), .. state.GetPartEntries().SelectMany(entry => Describe(entry.PartState))];

    /// <summary>
    /// Prepend puts a bone's line before those of its children, so the list runs depth first from
    /// the root.
    /// </summary>
    private static IEnumerable<string> Describe(Bone bone) => bone.Children.Values.SelectMany(Describe)
        .Prepend($"bone {bone.Id} {bone.Transform.Position} {bone.Transform.Rotation} {bone.Transform.Scale}");

    /// <summary>
    /// Of the mesh only vertices, UV, weights and bone names are compared. The blend shapes are
    /// sorted, so the order in which they were set does not matter, while materials keep theirs.
    /// </summary>
    private static IEnumerable<string> Describe(IPartState part)
    {
        var mesh = part.GetMeshState().GetMesh();
        return
        [
            $"part {part.GetObjectNameOverride()} with {part.GetAttachmentDelegates().Count} attachments",
            $"mesh {Hash(mesh.Vertices)} {Hash(mesh.UV)} {Hash(mesh.BoneWeights)} {string.Join(' ', mesh.BoneNames)}",
            .. part.GetBlendShapeValues()!.Select(weight => $"shape {weight}").Order(),
            .. part.GetMaterialStates().SelectMany(Describe),
        ];
    }

    private static IEnumerable<string> Describe(IMaterialState material) =>
    [
        $"material {material.GetName()} {material.GetShaderId()} {material.GetRenderQueue()}",
        .. Describe(material.GetColorArrayParameters()),
        .. Describe(material.GetFloatArrayParameters()),
        .. Describe(material.GetVectorArrayParameters()),
        .. Describe(material.GetMatrixArrayParameters()),
        .. material.GetTextureParameters().Select(slot => $"{slot.Key} {Describe(slot.Value)}"),
    ];

    /// <summary>
    /// Reads the pixels back, so two textures count as equal by content; an empty slot becomes
    /// "none".
    /// </summary>
    private static string Describe(ITextureState slot) =>
        slot.GetTexture()?.ReadBack() is { } picture ? $"{picture.Width} x {picture.Height} {Hash(picture.Pixels)}" : "none";

    private static IEnumerable<string> Describe<T>(IReadOnlyDictionary<string, T[]> parameters) =>
        parameters.Select(parameter => $"{parameter.Key} {string.Join(' ', parameter.Value)}");

    /// <summary>
    /// Keeps the first 6 bytes, written as 12 hex digits. T must hold no references, or AsBytes
    /// throws.
    /// </summary>
    private static string Hash<T>(T[] values) where T : struct =>
        Convert.ToHexString(SHA256.HashData(MemoryMarshal.AsBytes(values.AsSpan())), 0, 6);
}
