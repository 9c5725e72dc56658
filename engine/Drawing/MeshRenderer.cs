namespace Kelvo.Engine.Drawing;

/// <summary>Draws a mesh as it is, where its object stands.</summary>
public sealed class MeshRenderer : Renderer;
