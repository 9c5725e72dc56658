/*
 * Builds a GLB in memory from a fixed JSON text and binary views added one by one. The text starts
 * with an empty bufferViews array; Create calls AddView eleven times, and each call appends a view
 * whose index is its place in that order. Accessors and images in the text name these indices, so
 * moving, adding or dropping a call shifts what they point at. Create parses the text anew each
 * time, so one test's changes to the JSON don't reach another's file.
 */
using System.Text.Json.Nodes;
using Kelvo.Engine;
using Kelvo.Engine.Drawing;

namespace Kelvo.Testing;

/// <summary>
/// A small avatar as a stranger's exporter might write it: children before their parents, names that repeat, two skins
/// with their own joint orders, packed and sparse accessors, a PNG and a JPEG, nulls and entries that point at nothing.
/// </summary>
internal static class ForeignFile
{
    /// <summary>
    /// References run through several tables: skin 0 names accessor 7, which names view 8. These
    /// point at nothing: texture -1 and 44, jaw at node -1, shape 9 of mesh 0, material Gone, bone
    /// 99 and collider group 7. Accessor 6 has no view of its own, so its three vectors start at
    /// zero and the sparse part replaces one. Skin 1 has no bind matrices, which glTF reads as
    /// identity. Mode 5 is a triangle strip, so Face's three indices make one triangle.
    /// </summary>
    private const string Text = """
        {
          "asset": {"version": "2.0"},
          "extensionsUsed": ["VRM", "KHR_materials_unlit"],
          "nodes": [
            {"name": "Bone", "translation": [0, 0.5, -0.1], "children": [6, 5]},
            {"name": "Bone", "translation": [-0.5, 0.4, 0]},
            {"name": "Hips", "translation": [0, 1, 0], "children": [1, 0]},
            {"name": "Body", "mesh": 0, "skin": 0},
            {"name": "Face/Skin", "mesh": 1, "skin": 1},
            {"translation": [0.1, 0.1, -0.1]},
            {"name": "Hair", "matrix": [2,0,0,0, 0,2,0,0, 0,0,2,0, 0,0,0.2,1], "children": [7]},
            {"name": "Tip", "translation": [0, 0, 0.1]}
          ],
          "skins": [{"joints": [1, 2], "inverseBindMatrices": 7}, {"joints": [0]}],
          "meshes": [
            {"name": "Body", "primitives": [
              {"attributes": {"POSITION": 0, "TEXCOORD_0": 1, "JOINTS_0": 2, "WEIGHTS_0": 3}, "indices": 4, "material": 0}]},
            {"name": "Face", "weights": [0, 0.5], "primitives": [
              {"attributes": {"POSITION": 0, "TEXCOORD_0": 1}, "indices": 5, "material": 1, "mode": 5,
               "targets": [{"POSITION": 0}, {"POSITION": 6}], "extras": {"targetNames": ["Shape", "Shape"]}}]}
          ],
          "accessors": [
            {"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3"},
            {"bufferView": 1, "componentType": 5123, "count": 3, "type": "VEC2", "normalized": true},
            {"bufferView": 2, "componentType": 5121, "count": 3, "type": "VEC4"},
            {"bufferView": 3, "componentType": 5121, "count": 3, "type": "VEC4", "normalized": true},
            {"bufferView": 4, "componentType": 5121, "count": 3, "type": "SCALAR"},
            {"bufferView": 5, "componentType": 5123, "count": 3, "type": "SCALAR"},
            {"componentType": 5126, "count": 3, "type": "VEC3",
             "sparse": {"count": 1, "indices": {"bufferView": 6, "componentType": 5121}, "values": {"bufferView": 7}}},
            {"bufferView": 8, "componentType": 5126, "count": 2, "type": "MAT4"}
          ],
          "bufferViews": [],
          "images": [{"bufferView": 9, "mimeType": "image/png"}, {"bufferView": 10, "mimeType": "image/jpeg"}],
          "samplers": [{"magFilter": 9728, "wrapS": 33071}],
          "textures": [{"source": 0, "sampler": 0}, {"source": 1}],
          "materials": [
            {"name": "Cloth"},
            {"name": "Skin", "alphaMode": "MASK", "doubleSided": true, "extensions": {"KHR_materials_unlit": {}},
             "pbrMetallicRoughness": {"baseColorFactor": [0.2140, 1, 0, 1], "baseColorTexture": {"index": 1}}}
          ],
          "extensions": {"VRM": {
            "meta": {"title": "Stranger", "author": null, "texture": -1},
            "humanoid": {"humanBones": [
              {"bone": "rightEye", "node": 5}, {"bone": "leftHand", "node": 1}, {"bone": "head", "node": 0},
              {"bone": "hips", "node": 2}, {"bone": "tail", "node": 6}, {"bone": "jaw", "node": -1}]},
            "firstPerson": {"firstPersonBone": 0, "firstPersonBoneOffset": {"x": 0, "y": 0.1, "z": 0.05},
              "lookAtHorizontalOuter": {"xRange": 90, "yRange": 12}, "lookAtHorizontalInner": {"xRange": 45, "yRange": 4}},
            "blendShapeMaster": {"blendShapeGroups": [
              {"name": "Wink", "presetName": "blink_l",
               "binds": [{"mesh": 1, "index": 1, "weight": 80}, {"mesh": 0, "index": 9, "weight": 1}]},
              {"name": "Left", "presetName": "lookleft", "binds": [{"mesh": 1, "index": 0, "weight": 100}]},
              {"name": "Joy", "presetName": "joy", "materialValues": [
                {"materialName": "Cloth", "propertyName": "_Color", "targetValue": [1, 0, 0, 1]},
                {"materialName": "Gone", "propertyName": "_Color", "targetValue": [0, 0, 0, 0]}]},
              {"name": "Fun", "presetName": "fun", "isBinary": true, "materialValues": [
                {"materialName": "Cloth", "propertyName": "_MainTex_ST_S", "targetValue": [2, 9, 0.75, 9]}]}]},
            "secondaryAnimation": {
              "boneGroups": [{"stiffiness": 0.5, "gravityPower": 2, "gravityDir": {"x": 0, "y": -1, "z": 0}, "dragForce": 0.3,
                "center": -1, "hitRadius": 0.01, "bones": [6, 99], "colliderGroups": [0, 7]}],
              "colliderGroups": [{"node": 6, "colliders": [{"offset": {"x": 0, "y": 0.5, "z": 0.1}, "radius": 0.05}]}]},
            "materialProperties": [
              {"name": "Cloth", "shader": "VRM/MToon", "renderQueue": 2990, "floatProperties": {"_BlendMode": 2, "_CullMode": 0},
               "vectorProperties": {"_Color": [1, 0.5, 1, 1], "_MainTex": [0.25, 0, 2, 1]},
               "textureProperties": {"_MainTex": 0, "_BumpMap": 44},
               "keywordMap": {"no shader text }": true}},
              {"name": "Skin", "shader": "VRM_USE_GLTFSHADER"}]
          }}
        }
        """;

    public static Color32 Red => new(255, 0, 0, 255);

    public static RawGlb Create()
    {
        var file = new RawGlb(JsonNode.Parse(Text)!, []);
        // Both meshes use these three positions, Face also as its first morph target.
        file.AddView<Vector3>(new(0, 1, -0.1f), new(-0.5f, 1.4f, -0.1f), new(0, 1.5f, -0.1f));
        // Normalized: 65535 reads as 1, so the pairs are (0, 1), (1, 0) and (0, 0).
        file.AddView<ushort>(0, 65535, 65535, 0, 0, 0);
        // Slots in the skin's joint list, not nodes: skin 0 lists [1, 2], so slot 1 is Hips. Slot
        // 200 doesn't exist, but its weight in the next view is 0.
        file.AddView<byte>(1, 0, 0, 0, /**/ 0, 200, 0, 0, /**/ 1, 0, 0, 0);
        // Out of 255: the last vertex hangs by 204 / 255 = 0.8 on Hips and by 0.2 on node 1.
        file.AddView<byte>(255, 0, 0, 0, /**/ 255, 0, 0, 0, /**/ 204, 51, 0, 0);
        file.AddView<byte>(0, 1, 2);
        file.AddView<ushort>(0, 1, 2);
        // This index and the next view's value fill the sparse accessor: vertex 2 moves by -1
        // along Z, the others stay.
        file.AddView<byte>(2);
        file.AddView(new Vector3(0, 0, -1));
        // In the order of skin 0's joints, each undoes its node's place: (-0.5, 1.4, 0) for node 1
        // under Hips, and (0, 1, 0) for Hips.
        file.AddView(Matrix4x4.CreateTranslation(0.5f, -1.4f, 0), Matrix4x4.CreateTranslation(0, -1, 0));
        file.AddView(new Picture(1, 2, [new(0, 0, 255, 255), Red]).EncodePng());
        // One colour throughout, so that JPEG's loss has no detail to blur.
        file.AddView(new Picture(8, 8, [.. Enumerable.Repeat(Red, 64)]).EncodeJpeg(95));
        return file;
    }
}
