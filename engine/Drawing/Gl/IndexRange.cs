using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>All that it takes to draw one submesh, so that a list of draws need not look at its meshes again.</summary>
internal readonly record struct IndexRange(uint VertexArray, uint IndexBuffer, PrimitiveType Primitive, int First, int Count)
{
    public unsafe void Draw(GL gl)
    {
        GlState.BindVertexArray(gl, VertexArray);
        gl.DrawElements(Primitive, (uint)Count, DrawElementsType.UnsignedInt, (void*)(First * sizeof(int)));
    }
}
