/*
 * Selects the sliders of one preset category by testing the slider keys of the art against the
 * category's prefixes, and pairs each key found with the weight that a face gives it. A key that
 * the face leaves out still appears, with weight 0, and a category without prefixes yields an
 * empty array.
 */
using Kelvo.Content.Sources;

namespace Kelvo.Content.Presets;

/// <summary>Which preset group holds which sliders, by the beginning of their keys.</summary>
internal static class SliderGroups
{
    /// <summary>
    /// The comparison is ordinal, so case counts. No prefix here begins another, which keeps a key
    /// out of two categories: the underscore in "Level2Eye_" is what stops it from taking
    /// "Level2Eyebrow_" keys as well.
    /// </summary>
    private static readonly Dictionary<string, string[]> Prefixes = new()
    {
        ["Level1.FaceShape"] = ["Level2FaceContour_"],
        ["Level2.EyeSurrounding"] = ["Level2Eye_", "Level2EyeSurrounding_"],
        ["Level1.Nose"] = ["Level2Nose_"],
        ["Level1.Mouth"] = ["Level2Mouth_"],
        ["Level1.Ear"] = ["Level2Ear_"],
        ["Level1.Eyebrow"] = ["Level2Eyebrow_"],
        ["Level3.Iris"] = ["Level2Iris_"],
        ["Level1.WholeBody"] = ["Level2WholeBody_"],
        ["Level1.Head"] = ["Level2Head_Head"],
        ["Level1.Neck"] = ["Level2Head_Neck"],
        ["Level1.Shoulder"] = ["Level2Shoulder_"],
        ["Level1.Arm"] = ["Level2Arm_"],
        ["Level1.Hand"] = ["Level2Hand_"],
        ["Level1.Chest"] = ["Level2Breast_"],
        ["Level1.Torso"] = ["Level2Torso_"],
        ["Level1.Waist"] = ["Level2Waist_"],
        ["Level1.Leg"] = ["Level2Leg_", "Level2Foot_"],
    };

    /// <summary>All sliders of a category, each where <paramref name="face"/> has it.</summary>
    public static (string Key, float Weight)[] Of(string category, SlidersArt sliders, FaceArt face) =>
    [
        .. from key in sliders.Sliders.Keys
           where Prefixes.GetValueOrDefault(category, []).Any(prefix => key.StartsWith(prefix, StringComparison.Ordinal))
           select (key, face.Sliders.GetValueOrDefault(key)),
    ];
}
