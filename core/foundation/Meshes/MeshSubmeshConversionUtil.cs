using Kelvo.Engine.Drawing;

namespace KelvoCore.Common.Types;

/// <summary>Hands the submeshes of a mesh value to the engine.</summary>
public static class MeshSubmeshConversionUtil
{
    public static void SetSubmeshesToEngine(GpuMesh mesh, Submesh[] submeshes)
    {
        mesh.SubmeshCount = submeshes.Length;
        for (var i = 0; i < submeshes.Length; i++)
            mesh.SetSubmesh(i, submeshes[i].Indices, submeshes[i].MeshTopology);
    }
}
