using Kelvo.Engine.Drawing.Gl;

namespace Kelvo.Engine.Drawing.Software;

/// <summary>A skinned submesh with the toon shader, as one drawing has it.</summary>
/// <param name="Hull">Null without an outline.</param>
internal readonly record struct ToonSubmesh(
    SkinnedRenderer Renderer, MeshPart Part, RenderMaterial Material, PoseBuffer.Pose Pose, bool IsMirrored,
    DrawState Surface, DrawState? Hull);
