/*
 * Names the slots of preset groups as strings of the form prefix, model type, slot, joined by
 * dots. Of builds such a string and SlotOf takes it apart again, so Of("F00", "Level1.Tops")
 * equals F00Level1Tops and SlotOf gives back "Level1.Tops". Of checks neither argument, while
 * SlotOf checks the prefix and the model type but not whether the slot is among the constants.
 * TransferableGroup writes its TypeId to storage unchanged, so a changed value here no longer
 * matches groups that were saved with the old one.
 */
namespace KelvoCore.Common.TransferableTypes;

/// <summary>The slots that preset groups fill, for both base models.</summary>
public static class TransferableGroupType
{
    /// <summary>
    /// The one F00 slot without a level part: SlotOf returns plain "All", with no dot in it, so
    /// code that splits a slot into level and name has to allow for a single piece.
    /// </summary>
    public const string F00All = "TransferableGroupType.F00.All";
    /// <summary>
    /// SlotOf splits into at most three pieces, so the dot inside the slot survives: this value
    /// gives "TransferableGroupType", "F00" and "Level0.FaceSet", and the last piece is returned
    /// whole.
    /// </summary>
    public const string F00Level0FaceSet = "TransferableGroupType.F00.Level0.FaceSet";
    public const string F00Level0HairSet = "TransferableGroupType.F00.Level0.HairSet";
    public const string F00Level0BodySet = "TransferableGroupType.F00.Level0.BodySet";
    public const string F00Level0ClothingSet = "TransferableGroupType.F00.Level0.ClothingSet";
    public const string F00Level0Skin = "TransferableGroupType.F00.Level0.Skin";
    /// <summary>
    /// The constant's name drops the dots of its value, so a name cannot be passed to SlotOf:
    /// "F00Level1EyeSet" is a single piece and yields null, as does a null argument.
    /// </summary>
    public const string F00Level1EyeSet = "TransferableGroupType.F00.Level1.EyeSet";
    public const string F00Level1Eyebrow = "TransferableGroupType.F00.Level1.Eyebrow";
    public const string F00Level1Nose = "TransferableGroupType.F00.Level1.Nose";
    public const string F00Level1Mouth = "TransferableGroupType.F00.Level1.Mouth";
    public const string F00Level1Ear = "TransferableGroupType.F00.Level1.Ear";
    public const string F00Level1FaceShape = "TransferableGroupType.F00.Level1.FaceShape";
    public const string F00Level1Cheek = "TransferableGroupType.F00.Level1.Cheek";
    public const string F00Level1Lip = "TransferableGroupType.F00.Level1.Lip";
    /// <summary>
    /// Level2 and Level3 occur only among the eye slots, here and in the M00 block; the other
    /// regions stop at Level1.
    /// </summary>
    public const string F00Level2EyeballSet = "TransferableGroupType.F00.Level2.EyeballSet";
    public const string F00Level2EyeSurrounding = "TransferableGroupType.F00.Level2.EyeSurrounding";
    public const string F00Level2Eyeline = "TransferableGroupType.F00.Level2.Eyeline";
    public const string F00Level2Eyelash = "TransferableGroupType.F00.Level2.Eyelash";
    public const string F00Level3Iris = "TransferableGroupType.F00.Level3.Iris";
    public const string F00Level3EyeWhite = "TransferableGroupType.F00.Level3.EyeWhite";
    public const string F00Level3EyeHighlight = "TransferableGroupType.F00.Level3.EyeHighlight";
    /// <summary>
    /// Back to Level1: the list runs by region, from face to hair, body and clothing, so the order
    /// of declaration says nothing about the level.
    /// </summary>
    public const string F00Level1BaseHair = "TransferableGroupType.F00.Level1.BaseHair";
    public const string F00Level1AllHair = "TransferableGroupType.F00.Level1.AllHair";
    public const string F00Level1HairFront = "TransferableGroupType.F00.Level1.HairFront";
    public const string F00Level1HairBack = "TransferableGroupType.F00.Level1.HairBack";
    public const string F00Level1WholeBody = "TransferableGroupType.F00.Level1.WholeBody";
    public const string F00Level1Head = "TransferableGroupType.F00.Level1.Head";
    public const string F00Level1Neck = "TransferableGroupType.F00.Level1.Neck";
    public const string F00Level1Shoulder = "TransferableGroupType.F00.Level1.Shoulder";
    /// <summary>
    /// This value is also the beginning of F00Level1ArmAccessory, just as Neck is of NeckAccessory.
    /// Compare whole strings, since a StartsWith test would take the accessory for the body part.
    /// </summary>
    public const string F00Level1Arm = "TransferableGroupType.F00.Level1.Arm";
    public const string F00Level1Hand = "TransferableGroupType.F00.Level1.Hand";
    public const string F00Level1Chest = "TransferableGroupType.F00.Level1.Chest";
    public const string F00Level1Torso = "TransferableGroupType.F00.Level1.Torso";
    public const string F00Level1Waist = "TransferableGroupType.F00.Level1.Waist";
    public const string F00Level1Leg = "TransferableGroupType.F00.Level1.Leg";
    /// <summary>
    /// The clothing slots start here. A single preset has a type of its own from
    /// TransferableType.Of, such as "TransferableType.F00.Tops"; SlotOf returns null for that
    /// because the prefix differs.
    /// </summary>
    public const string F00Level1Tops = "TransferableGroupType.F00.Level1.Tops";
    public const string F00Level1Bottoms = "TransferableGroupType.F00.Level1.Bottoms";
    public const string F00Level1Onepiece = "TransferableGroupType.F00.Level1.Onepiece";
    public const string F00Level1Shoes = "TransferableGroupType.F00.Level1.Shoes";
    public const string F00Level1Inner = "TransferableGroupType.F00.Level1.Inner";
    public const string F00Level1Socks = "TransferableGroupType.F00.Level1.Socks";
    public const string F00Level1NeckAccessory = "TransferableGroupType.F00.Level1.NeckAccessory";
    public const string F00Level1ArmAccessory = "TransferableGroupType.F00.Level1.ArmAccessory";
    public const string F00Level1Safety = "TransferableGroupType.F00.Level1.Safety";

    /// <summary>
    /// Repeats the 44 slots of the F00 block in the same order. A slot name can therefore be
    /// carried over between models: SlotOf(F00Level1Tops) is "Level1.Tops", and Of("M00",
    /// "Level1.Tops") equals M00Level1Tops. A slot added to one block needs its twin in the other,
    /// or Of builds a type that has no constant.
    /// </summary>
    public const string M00All = "TransferableGroupType.M00.All";
    /// <summary>
    /// Differs from F00Level0FaceSet as a string although the slot is the same; to compare slots
    /// across models, compare the results of SlotOf.
    /// </summary>
    public const string M00Level0FaceSet = "TransferableGroupType.M00.Level0.FaceSet";
    public const string M00Level0HairSet = "TransferableGroupType.M00.Level0.HairSet";
    public const string M00Level0BodySet = "TransferableGroupType.M00.Level0.BodySet";
    public const string M00Level0ClothingSet = "TransferableGroupType.M00.Level0.ClothingSet";
    public const string M00Level0Skin = "TransferableGroupType.M00.Level0.Skin";
    public const string M00Level1EyeSet = "TransferableGroupType.M00.Level1.EyeSet";
    public const string M00Level1Eyebrow = "TransferableGroupType.M00.Level1.Eyebrow";
    public const string M00Level1Nose = "TransferableGroupType.M00.Level1.Nose";
    public const string M00Level1Mouth = "TransferableGroupType.M00.Level1.Mouth";
    public const string M00Level1Ear = "TransferableGroupType.M00.Level1.Ear";
    public const string M00Level1FaceShape = "TransferableGroupType.M00.Level1.FaceShape";
    public const string M00Level1Cheek = "TransferableGroupType.M00.Level1.Cheek";
    public const string M00Level1Lip = "TransferableGroupType.M00.Level1.Lip";
    public const string M00Level2EyeballSet = "TransferableGroupType.M00.Level2.EyeballSet";
    public const string M00Level2EyeSurrounding = "TransferableGroupType.M00.Level2.EyeSurrounding";
    public const string M00Level2Eyeline = "TransferableGroupType.M00.Level2.Eyeline";
    public const string M00Level2Eyelash = "TransferableGroupType.M00.Level2.Eyelash";
    public const string M00Level3Iris = "TransferableGroupType.M00.Level3.Iris";
    public const string M00Level3EyeWhite = "TransferableGroupType.M00.Level3.EyeWhite";
    public const string M00Level3EyeHighlight = "TransferableGroupType.M00.Level3.EyeHighlight";
    /// <summary>
    /// As constants, these values can be used in case labels and patterns, and they are compiled
    /// into the assemblies that use them, which need a rebuild when a value changes.
    /// </summary>
    public const string M00Level1BaseHair = "TransferableGroupType.M00.Level1.BaseHair";
    public const string M00Level1AllHair = "TransferableGroupType.M00.Level1.AllHair";
    public const string M00Level1HairFront = "TransferableGroupType.M00.Level1.HairFront";
    public const string M00Level1HairBack = "TransferableGroupType.M00.Level1.HairBack";
    public const string M00Level1WholeBody = "TransferableGroupType.M00.Level1.WholeBody";
    public const string M00Level1Head = "TransferableGroupType.M00.Level1.Head";
    public const string M00Level1Neck = "TransferableGroupType.M00.Level1.Neck";
    public const string M00Level1Shoulder = "TransferableGroupType.M00.Level1.Shoulder";
    public const string M00Level1Arm = "TransferableGroupType.M00.Level1.Arm";
    public const string M00Level1Hand = "TransferableGroupType.M00.Level1.Hand";
    public const string M00Level1Chest = "TransferableGroupType.M00.Level1.Chest";
    public const string M00Level1Torso = "TransferableGroupType.M00.Level1.Torso";
    public const string M00Level1Waist = "TransferableGroupType.M00.Level1.Waist";
    public const string M00Level1Leg = "TransferableGroupType.M00.Level1.Leg";
    public const string M00Level1Tops = "TransferableGroupType.M00.Level1.Tops";
    public const string M00Level1Bottoms = "TransferableGroupType.M00.Level1.Bottoms";
    public const string M00Level1Onepiece = "TransferableGroupType.M00.Level1.Onepiece";
    public const string M00Level1Shoes = "TransferableGroupType.M00.Level1.Shoes";
    public const string M00Level1Inner = "TransferableGroupType.M00.Level1.Inner";
    public const string M00Level1Socks = "TransferableGroupType.M00.Level1.Socks";
    public const string M00Level1NeckAccessory = "TransferableGroupType.M00.Level1.NeckAccessory";
    public const string M00Level1ArmAccessory = "TransferableGroupType.M00.Level1.ArmAccessory";
    public const string M00Level1Safety = "TransferableGroupType.M00.Level1.Safety";

    /// <summary>The type of a slot, such as "Level1.Tops", for a model type, "F00" or "M00".</summary>
    public static string Of(string modelType, string slot) => $"TransferableGroupType.{modelType}.{slot}";

    /// <summary>What <see cref="Of"/> was given as slot, or null for anything else.</summary>
    public static string? SlotOf(string? groupType) =>
        groupType?.Split('.', 3) is ["TransferableGroupType", "F00" or "M00", var slot] ? slot : null;
}
