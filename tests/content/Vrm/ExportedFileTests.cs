/*
 * Exports a character of each model type, saves the file and checks its JSON and buffers directly:
 * the shape of the VRM extension, skeleton, triangle winding, iris, expressions and licence
 * fields. The test parses the bytes into a shared field first, and the checks that follow read
 * from it. Positions are found by adding up node translations, which works because the skeleton
 * check allows no rotation, scale or matrix on a node. Lengths are metres, and the figure faces
 * negative Z with its left side at negative X.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvo.Engine.Drawing;

namespace Kelvo.Content.Tests.Vrm;

/// <summary>
/// Checks the files by their numbers, without our reader, and keeps them in <c>artifacts/vrm/</c> for the validator.
/// </summary>
public class ExportedFileTests : ExportTest
{
    /// <summary>
    /// The published fields of the extension: s is a string, n a number, i an integer, b a boolean; * any name.
    /// </summary>
    private static readonly JsonNode Published = JsonNode.Parse("""
        {
          "exporterVersion": "s", "specVersion": "s",
          "meta": {"title": "s", "version": "s", "author": "s", "contactInformation": "s", "reference": "s", "texture": "i",
            "allowedUserName": "s", "violentUssageName": "s", "sexualUssageName": "s", "commercialUssageName": "s",
            "otherPermissionUrl": "s", "licenseName": "s", "otherLicenseUrl": "s"},
          "humanoid": {"humanBones": [{"bone": "s", "node": "i", "useDefaultValues": "b"}], "armStretch": "n", "legStretch": "n",
            "upperArmTwist": "n", "lowerArmTwist": "n", "upperLegTwist": "n", "lowerLegTwist": "n",
            "feetSpacing": "n", "hasTranslationDoF": "b"},
          "firstPerson": {"firstPersonBone": "i", "firstPersonBoneOffset": XYZ,
          "meshAnnotations": [{"mesh": "i", "firstPersonFlag": "s"}],
            "lookAtTypeName": "s", "lookAtHorizontalInner": MAP, "lookAtHorizontalOuter": MAP,
            "lookAtVerticalDown": MAP, "lookAtVerticalUp": MAP},
          "blendShapeMaster": {"blendShapeGroups": [
            {"name": "s", "presetName": "s", "binds": [{"mesh": "i", "index": "i", "weight": "n"}],
             "materialValues": [{}], "isBinary": "b"}]},
          "secondaryAnimation": {
            "boneGroups": [{"comment": "s", "stiffiness": "n", "gravityPower": "n", "gravityDir": XYZ,
              "dragForce": "n", "center": "i", "hitRadius": "n", "bones": ["i"], "colliderGroups": ["i"]}],
            "colliderGroups": [{"node": "i", "colliders": [{"offset": XYZ, "radius": "n"}]}]},
          "materialProperties": [{"name": "s", "shader": "s", "renderQueue": "i", "floatProperties": {"*": "n"},
            "vectorProperties": {"*": ["n"]}, "textureProperties": {"*": "i"}, "keywordMap": {"*": "b"}, "tagMap": {"*": "s"}}]
        }
        """
        .Replace("XYZ", """{"x": "n", "y": "n", "z": "n"}""")
        .Replace("MAP", """{"curve": ["n"], "xRange": "n", "yRange": "n"}"""))!;

    /// <summary>
    /// Set by the test once the bytes are parsed; the checks and look-ups that read it fail on null
    /// before that.
    /// </summary>
    private RawGlb file = null!;

    [Theory]
    [InlineData("F00")]
    [InlineData("M00")]
    public void The_file_is_right_by_its_numbers(string modelType)
    {
        using var character = new StarterCharacter(Host, modelType);
        var bytes = Export(character);
        var folder = Directory.CreateDirectory(Path.Combine(Gallery.Folder, "..", "vrm"));
        File.WriteAllBytes(Path.Combine(folder.FullName, $"{modelType}.vrm"), bytes);
        file = RawGlb.Parse(bytes);

        // The shape comes first: the later checks read these fields without asking whether they
        // are there.
        AssertShape(Published, file.Vrm, "VRM");
        AssertSkeleton();
        AssertFrontsFaceOutwards();
        AssertIrisIsUpright();
        AssertExpressions();
        AssertMeta();
        Assert.Equal(3, List("meshes").Count);
        // Materials may share a name, but the properties must list each name once, in the order of
        // first appearance.
        Assert.Equal(Names("materials").Distinct(), Names("extensions/VRM/materialProperties"));
        Gallery.Keep(PictureOf(file.Vrm["meta"]!["texture"]), $"vrm/{modelType}-thumbnail");
    }

    /// <summary>
    /// Walks pattern and file together. An array's one pattern item holds for each element, so an
    /// empty array passes. An object must have exactly the pattern's fields, unless the pattern has
    /// a star, which takes any name. A leaf is checked by its kind.
    /// </summary>
    private static void AssertShape(JsonNode shape, JsonNode? actual, string path)
    {
        if (shape is JsonArray items)
            Assert.All(actual!.AsArray(), item => AssertShape(items[0]!, item, $"{path}[]"));
        else if (shape is JsonObject fields)
        {
            if (fields["*"] is null)
                Assert.Equal(fields.Select(field => field.Key).Order(), actual!.AsObject().Select(field => field.Key).Order());

            Assert.All(actual!.AsObject(), field =>
                AssertShape(fields["*"] ?? fields[field.Key]!, field.Value, $"{path}.{field.Key}"));
        }
        else
        {
            // An integer must be written as one: 3 passes, 3.0 does not. A missing value has no
            // kind and falls through to false.
            var fits = ((string)shape!, actual?.GetValueKind()) switch
            {
                ("i", JsonValueKind.Number) => int.TryParse(actual.ToJsonString(), out _),
                ("s", JsonValueKind.String) or ("n", JsonValueKind.Number)
                    or ("b", JsonValueKind.True or JsonValueKind.False) => true,
                _ => false,
            };
            Assert.True(fits, $"{path} is {actual}.");
        }
    }

    private void AssertSkeleton()
    {
        var (head, leftHand) = (PositionOf("head"), PositionOf("leftHand"));
        Assert.InRange(head.Y, 1.2f, 1.7f);
        Assert.InRange(leftHand.X, -0.8f, -0.4f);
        // The arms are held out level, as in a T-pose, to within two millimetres.
        Assert.Equal(PositionOf("leftUpperArm").Y, leftHand.Y, 0.002f);
        // Toes at least five centimetres further along negative Z than the foot bone show which
        // way the figure faces.
        Assert.True(PositionOf("leftToes").Z < PositionOf("leftFoot").Z - 0.05f);
        Assert.True(PositionOf("leftEye") is { X: < 0 } eye && eye.Z < head.Z);
        // PositionOf only adds translations, so its results are right only while this holds.
        Assert.All(List("nodes"), node => Assert.Null(node["rotation"] ?? node["scale"] ?? node["matrix"]));
        Assert.Equal(["J_Adj_L_FaceEye", "J_Adj_R_FaceEye"], Names("nodes").Where(name => name.Contains("_Adj_")));
        foreach (var skin in List("skins"))
        {
            // An inverse bind matrix takes its joint from its place in the scene to the origin;
            // anything else would shift the skin at rest.
            var bindposes = file.Accessor<Matrix4x4>(skin["inverseBindMatrices"]);
            foreach (var (joint, bindpose) in skin["joints"]!.AsArray().Zip(bindposes))
                AssertNear(Vector3.Zero, Vector3.Transform(PositionOf((int)joint!), bindpose));
        }
    }

    /// <summary>Counter-clockwise triangles enclose a positive volume, and agree with their normals.</summary>
    private void AssertFrontsFaceOutwards()
    {
        var (volume, agreeing, count) = (0f, 0, 0);
        foreach (var primitive in List("meshes").SelectMany(mesh => mesh["primitives"]!.AsArray()))
        {
            var (positions, normals) = (Attribute<Vector3>(primitive!, "POSITION"), Attribute<Vector3>(primitive!, "NORMAL"));
            foreach (var corners in Indices(primitive!).Chunk(3))
            {
                var (a, b, c) = (positions[corners[0]], positions[corners[1]], positions[corners[2]]);
                // Signed volume of the tetrahedron between the triangle and a point one metre up.
                // With a at (0, 1, 1), unit edges along X and Y give 1/6, and the other winding
                // gives -1/6. Over a closed surface the sum is the volume enclosed.
                volume += Vector3.Dot(a - Vector3.UnitY, Vector3.Cross(b - a, c - a)) / 6;
                // Only the first corner's normal is asked, and a triangle without area counts as
                // agreeing.
                agreeing += Vector3.Dot(Vector3.Cross(b - a, c - a), normals[corners[0]]) >= 0 ? 1 : 0;
                count++;
            }
        }

        Assert.InRange(volume, 0.02f, 0.3f);
        Assert.InRange(agreeing, 0.85 * count, count);
    }

    /// <summary>The art paints an iris upright, and darkest at its top, in the shadow of the lid.</summary>
    private void AssertIrisIsUpright()
    {
        var material = Names("materials").FindIndex(name => name.Contains("Iris"));
        var iris = List("meshes").SelectMany(mesh => mesh["primitives"]!.AsArray())
            .Single(primitive => (int)primitive!["material"]! == material)!;
        var (positions, uv) = (Attribute<Vector3>(iris, "POSITION"), Attribute<Vector2>(iris, "TEXCOORD_0"));
        var upwards = Indices(iris).OrderBy(vertex => positions[vertex].Y).ToList();
        // V grows downwards in glTF, so an upright iris has the smaller V at its highest vertex:
        // 0.2 there and 0.8 at the lowest would pass.
        Assert.True(uv[upwards[^1]].Y < uv[upwards[0]].Y - 0.3f);

        var picture = PictureOf(file[$"materials/{material}/pbrMetallicRoughness/baseColorTexture/index"]);
        double Brightness(IEnumerable<Engine.Color32> half) =>
            half.Where(pixel => pixel.A == 255).Average(pixel => pixel.R + pixel.G + pixel.B);
        // Decoded rows start at the bottom, so the second half of the pixels is the top of the
        // picture.
        var middle = picture.Pixels.Length / 2;
        Assert.True(Brightness(picture.Pixels.Skip(middle)) < Brightness(picture.Pixels.Take(middle)));
    }

    /// <summary>
    /// Each group becomes one line of its name, preset and targets, so the order of the groups and
    /// of their binds is checked too.
    /// </summary>
    private void AssertExpressions()
    {
        Assert.Equal(
            [
                "Neutral neutral", "A a MTH_A", "I i MTH_I", "U u MTH_U", "E e MTH_E", "O o MTH_O",
                "Blink blink EYE_Close", "Blink_L blink_l EYE_Close_L", "Blink_R blink_r EYE_Close_R",
                "Angry angry ALL_Angry", "Fun fun ALL_Fun", "Joy joy ALL_Joy", "Sorrow sorrow ALL_Sorrow",
                "Surprised unknown ALL_Surprised", "Extra unknown EYE_Extra EyeExtra.M_F00_000_00_EyeExtra_On",
            ],
            List("extensions/VRM/blendShapeMaster/blendShapeGroups").Select(group =>
                string.Join(' ', [$"{group["name"]} {group["presetName"]}", .. group["binds"]!.AsArray().Select(Target!)])));

        // Group 7 is Blink_L, counted from zero.
        var wink = file["extensions/VRM/blendShapeMaster/blendShapeGroups/7/binds/0"];
        var face = file[$"meshes/{wink["mesh"]}/primitives/0"];
        var moves = file.Accessor<Vector3>(face["targets"]![(int)wink["index"]!]!["POSITION"])
            .Zip(Attribute<Vector3>(face, "POSITION"));
        // The vertex that moves farthest must go down by more than five millimetres and lie at
        // negative X, so a wink of the wrong eye fails.
        Assert.True(moves.MaxBy(move => move.First.Length()) is { First.Y: < -0.005f, Second.X: < 0 });

        // Also checks the weight of each bind on the way. Face.M_F00_000_00_Fcl_MTH_A is shortened
        // to MTH_A, while a name without that prefix stays whole.
        string Target(JsonNode bind)
        {
            Assert.Equal(100, (float)bind["weight"]!);
            return file[$"meshes/{bind["mesh"]}/extras/targetNames/{bind["index"]}"].ToString()
                .Replace("Face.M_F00_000_00_Fcl_", "");
        }
    }

    private void AssertMeta()
    {
        Assert.Matches(@"^Kelvo-\d+\.\d+\.\d+$", file.Vrm["exporterVersion"]!.ToString());
        // The values are compared in the order of the fields. The texture is left out because it
        // is an index into the file, not a text.
        Assert.Equal(
            [
                "あかり", "1.0.0", "Mio", "https://hub.kelvo.example/en/users/42", "",
                "OnlyAuthor", "Disallow", "Disallow", "Disallow", "", "Redistribution_Prohibited", "",
            ],
            file.Vrm["meta"]!.AsObject().Where(field => field.Key != "texture").Select(field => field.Value!.ToString()));
        Assert.Equal(
            [12, 8, 10, 10],
            ((string[])["HorizontalOuter", "HorizontalInner", "VerticalDown", "VerticalUp"])
                .Select(map => (int)file[$"extensions/VRM/firstPerson/lookAt{map}/yRange"]));
    }

    private List<JsonNode> List(string path) => [.. file[path].AsArray().OfType<JsonNode>()];

    private List<string> Names(string path) => List(path).ConvertAll(item => item["name"]!.ToString());

    private T[] Attribute<T>(JsonNode primitive, string name) where T : struct =>
        file.Accessor<T>(primitive["attributes"]![name]);

    /// <summary>
    /// Component type 5125 is glTF's 32-bit unsigned integer; other indices are read as 16-bit.
    /// </summary>
    private int[] Indices(JsonNode primitive) => (int)file[$"accessors/{primitive["indices"]}/componentType"] == 5125
        ? file.Accessor<int>(primitive["indices"])
        : Array.ConvertAll(file.Accessor<ushort>(primitive["indices"]), index => (int)index);

    /// <summary>
    /// Follows the chain of glTF: texture to image, image to buffer view, whose bytes are the
    /// encoded picture.
    /// </summary>
    private Picture PictureOf(JsonNode? texture) =>
        Picture.Decode(file.View<byte>(file[$"images/{file[$"textures/{texture}/source"]}/bufferView"]));

    private Vector3 PositionOf(string humanBone) =>
        PositionOf((int)List("extensions/VRM/humanoid/humanBones")
            .Single(bone => bone["bone"]!.ToString() == humanBone)["node"]!);

    private Vector3 PositionOf(int node)
    {
        // A glTF node does not name its parent, so the list is searched for the node that has it
        // as a child. None gives -1 and ends the climb at the root.
        var parent = List("nodes").FindIndex(other => other["children"]?.AsArray().Any(child => (int)child! == node) == true);
        // A node may leave out its translation, which means zero.
        var local = file[$"nodes/{node}"]["translation"].Deserialize<float[]>() ?? [0, 0, 0];
        return new Vector3(local) + (parent >= 0 ? PositionOf(parent) : Vector3.Zero);
    }
}
