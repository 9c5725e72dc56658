/*
 * Lists the sample characters in code, each with its figure, pose, backdrop, text, tags and terms.
 * All takes hair colours from the art by their id and eye and backdrop colours from Rgb, while
 * Allowing expands four choices into the full terms. There, business goes unchanged into the
 * personal term, but the corporate one is "allow" for "profit" alone: "nonprofit" gives
 * "nonprofit" and "disallow". Redistribution, sexual and violent expression are refused for every
 * sample. SampleWriter names its files by the figure's name, so two samples must not share one.
 */
using Kelvo.Content.Figures;
using Kelvo.Content.Sources;
using Kelvo.Main.ModelEditor;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Samples;

/// <summary>A character that the services publish under their own account. They know it by its figure's name.</summary>
/// <param name="Pose">The clip of its full-length picture, without the letter of the model type.</param>
/// <param name="Description">English, then Japanese: a model has one text for all readers.</param>
/// <param name="Terms">Its terms of use, in the sharing service's words.</param>
internal sealed record Sample(
    Figure Figure, string Pose, Color Backdrop, string Description, string[] Tags, Dictionary<string, string> Terms)
{
    /// <summary>In the order in which lists show them.</summary>
    public static Sample[] All(ArtFolder art)
    {
        // The ids in the art tie this list to the JSON file: two colours with one id make
        // ToDictionary throw, and an id that is renamed there makes the lookup below throw. A pose
        // needs a clip for the sample's own model type, because SampleWriter puts the type's first
        // letter before it: "pose-peace" on an F00 figure becomes "f-pose-peace", and "home" on an
        // M00 figure becomes "m-home".
        var hair = art.Read<HairColorsArt>("hair/colours.json").Colours.ToDictionary(color => color.Id);
        return
        [
            new(
                new Figure("Hinata", "F00", "FaceSet/Lively", "HairSet/comet", "ClothingSet/city-weekend")
                {
                    Hair = hair["apricot"], Eyes = Rgb("#3FA98B"),
                },
                "pose-peace", Rgb("#FFF0C9"),
                "Knows every crêpe stand in town, and the quickest way between them.\n街じゅうのクレープ屋さんと、その近道をぜんぶ知っています。",
                ["casual", "twintails"], Allowing(everyone: true, business: "profit", changes: true, needsCredit: false)),
            new(
                new Figure("Ren", "M00", "FaceSet/Keen", "HairSet/lone-wolf", "ClothingSet/home-game")
                {
                    Hair = hair["silver"], Eyes = Rgb("#C9853A"),
                },
                "pose-crossed", Rgb("#CFE2F7"),
                "Says that he only came to watch, and has not missed a game yet.\n「見に来ただけ」と言いながら、一試合も欠かしたことがありません。",
                ["casual", "sports"], Allowing(everyone: true, business: "profit", changes: false, needsCredit: false)),
            new(
                new Figure("Shiori", "F00", "FaceSet/Graceful", "HairSet/princess", "ClothingSet/after-school")
                {
                    Hair = hair["midnight"], Eyes = Rgb("#8A55B8"), Skin = 2,
                },
                "home", Rgb("#FBDDE6"),
                "Always the last to leave the library.\n図書室を最後に出るのは、いつも彼女です。",
                ["uniform", "longhair"], Allowing(everyone: true, business: "nonprofit", changes: true, needsCredit: true)),
            new(
                new Figure("Kai", "M00", "FaceSet/Bright", "HairSet/spark", "ClothingSet/skate-park")
                {
                    Hair = hair["charcoal"], Eyes = Rgb("#B5763C"), Skin = 10,
                },
                "pose-hips", Rgb("#D3F0E2"),
                "One more try, and then he will really go home.\nあと一回だけ。そうしたら本当に帰ります。",
                ["sports", "hoodie"], Allowing(everyone: true, business: "nonprofit", changes: true, needsCredit: false)),
            new(
                new Figure("Momiji", "F00", "FaceSet/Dreamy", "HairSet/club", "ClothingSet/autumn-walk")
                {
                    Hair = hair["ash-brown"], Eyes = Rgb("#B0603A"), Skin = 8,
                },
                "pose-salute", Rgb("#E4DDF7"),
                "Takes the long way home while the leaves are red.\n紅葉のあいだは、遠回りして帰ります。",
                ["autumn", "ponytail"], Allowing(everyone: true, business: "disallow", changes: false, needsCredit: true)),
            new(
                new Figure("Itsuki", "M00", "FaceSet/Kind", "HairSet/gallery", "ClothingSet/slow-sunday")
                {
                    Hair = hair["sand"], Eyes = Rgb("#4F8F6B"),
                },
                "home", Rgb("#FBE0D0"),
                "Happy to be in your photos, but too shy for rooms full of people.\n写真には喜んで写りますが、人の多いルームは少し苦手です。",
                ["autumn", "casual"], Allowing(everyone: false, business: "disallow", changes: false, needsCredit: false)),
        ];
    }

    /// <summary>
    /// Goes through the presets' own converter, so that a code means the same colour here as in a
    /// preset. A backdrop is part of the key under which SampleWriter caches pictures, so changing
    /// its code has both pictures of that sample taken again.
    /// </summary>
    private static Color Rgb(string code) => PresetColors.StringToColor(code);

    /// <param name="everyone">Whether others may wear it in rooms.</param>
    private static Dictionary<string, string> Allowing(bool everyone, string business, bool changes, bool needsCredit) => new()
    {
        ["characterization_allowed_user"] = everyone ? "everyone" : "author",
        ["personal_commercial_use"] = business,
        ["corporate_commercial_use"] = business == "profit" ? "allow" : "disallow",
        ["modification"] = changes ? "allow" : "disallow",
        ["credit"] = needsCredit ? "necessary" : "unnecessary",
        ["redistribution"] = "disallow",
        ["sexual_expression"] = "disallow",
        ["violent_expression"] = "disallow",
    };
}
