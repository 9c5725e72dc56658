using KelvoCore.Common.Types;

namespace KelvoCore.Common.Algorithm;

/// <summary>
/// A mesh can be shown without its optional channels and deltas, but not with one that hasn't an entry for each vertex.
/// </summary>
internal static class MisfitChannels
{
    /// <summary>Empties what does not fit the vertices, and names it.</summary>
    public static List<string> Empty(Mesh mesh)
    {
        var misfits = new List<string>();
        mesh.Normals = Fitting(mesh.Normals, "normals");
        mesh.Tangents = Fitting(mesh.Tangents, "tangents");
        mesh.Colors = Fitting(mesh.Colors, "colours");
        mesh.UV = Fitting(mesh.UV, "UV");
        mesh.UV2 = Fitting(mesh.UV2, "UV2");
        mesh.UV3 = Fitting(mesh.UV3, "UV3");
        mesh.UV4 = Fitting(mesh.UV4, "UV4");
        mesh.UV5 = Fitting(mesh.UV5, "UV5");
        mesh.UV6 = Fitting(mesh.UV6, "UV6");
        mesh.UV7 = Fitting(mesh.UV7, "UV7");
        mesh.UV8 = Fitting(mesh.UV8, "UV8");
        foreach (var shape in mesh.BlendShapes)
        {
            foreach (var frame in shape.Frames)
            {
                frame.DeltaVertices = Fitting(frame.DeltaVertices, $"vertices of {shape.CompatKey}");
                frame.DeltaNormals = Fitting(frame.DeltaNormals, $"normals of {shape.CompatKey}");
                frame.DeltaTangents = Fitting(frame.DeltaTangents, $"tangents of {shape.CompatKey}");
            }
        }

        return misfits;

        T[] Fitting<T>(T[] values, string name)
        {
            if (values.Length == 0 || values.Length == mesh.Vertices.Length)
                return values;

            misfits.Add(name);
            return [];
        }
    }
}
