namespace Kelvo.Content.Sources;

// The records of art/characters/base. Its README says what each value means.

public sealed record Names(string En, string Ja)
{
    public Pb.LocalizedString ToKelvo() => new() { FallbackString = En, TranslatedString = { ["en"] = En, ["ja"] = Ja } };
}

public sealed record SkeletonArt(OrderedDictionary<string, string> Humanoid, BoneArt[] Bones);

/// <summary>A bone at its place in the model's space, unturned.</summary>
public sealed record BoneArt(string Name, string? Parent, Vector3 Position);

public sealed record SlidersArt(OrderedDictionary<string, OrderedDictionary<string, BoneChange>> Sliders);

/// <summary>What a slider adds to a bone. The scale is three plain numbers because it must not be mirrored.</summary>
public sealed record BoneChange(Vector3 Position, Quaternion LogRotation, float[] Scale);

public sealed record FacesArt(FaceArt[] Faces);

public sealed record FaceArt(
    string Id, Names Name, SkinTones Skin, Dictionary<string, FacePart?> Parts, Dictionary<string, float> Sliders);

public sealed record SkinTones(Color Main, Color Shadow, Color Highlight);

public sealed record FacePart(string Style, Color Color = default, Color LeftColor = default, Color RightColor = default);

public sealed record PictureArt(
    string File, string Slot, string Kind, string Style, string[] Models, Color? DefaultColor, Names Name);
