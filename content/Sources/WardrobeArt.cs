using System.Text.Json;

namespace Kelvo.Content.Sources;

// The records of art/characters/clothes. The README of its sources says what each value means.

public sealed record WardrobeArt(GarmentArt[] Garments, OutfitArt[] Sets);

/// <param name="Number">A number, or the text "Default".</param>
public sealed record GarmentArt(
    string Kind, JsonElement Number, Names Name, string File, string[] Hides, bool Floor, Dictionary<string, ToonArt> Slots,
    DyeableSlot[] Colours, BoneArt[] Bones, ClothChainArt[] Chains);

public sealed record DyeableSlot(string Slot, Color ShadeFactor);

public sealed record ClothChainArt(
    string[] Joints, float Stiffness, float Gravity, Vector3 GravityDirection, float Drag, float Radius,
    ColliderArt[]? Colliders = null);

public sealed record ColliderArt(string Bone, Vector3 Offset, float Radius);

public sealed record OutfitArt(string Id, Names Name, OutfitPiece[] Garments, OutfitDye[] Colours);

public sealed record OutfitPiece(string Kind, JsonElement Number);

public sealed record OutfitDye(string Kind, string Slot, Color Color);
