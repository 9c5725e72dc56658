using System.Runtime.InteropServices;
using System.Text.Json.Serialization;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Sound;

namespace Kelvo.Engine.Files;

/// <summary>
/// Something that the components of a <see cref="TreeFile"/> share. The kinds are fixed: a file names no class here.
/// </summary>
[JsonPolymorphic(TypeDiscriminatorPropertyName = "kind")]
[JsonDerivedType(typeof(StoredMesh), "mesh")]
[JsonDerivedType(typeof(StoredMaterial), "material")]
[JsonDerivedType(typeof(StoredTexture), "texture")]
[JsonDerivedType(typeof(StoredAvatar), "avatar")]
[JsonDerivedType(typeof(StoredController), "controller")]
[JsonDerivedType(typeof(StoredSound), "sound")]
internal abstract record StoredResource
{
    public static bool CanHold(Type type) => type.IsAssignableTo(typeof(EngineObject)) || type == typeof(AnimatorController);

    public static StoredResource Of(object resource, TreeWriter writer) => resource switch
    {
        GpuMesh mesh => StoredMesh.Of(mesh),
        RenderMaterial material => StoredMaterial.Of(material, writer),
        Texture2D texture => StoredTexture.Of(texture),
        HumanoidAvatar avatar => StoredAvatar.Of(avatar, writer),
        AnimatorController controller => StoredController.Of(controller),
        AudioClip sound => StoredSound.Of(sound),
        _ => throw new NotSupportedException($"{resource} lies outside the tree, or is of a kind that no file keeps."),
    };

    public abstract object Make(TreeReader reader);

    protected static byte[] Pack<T>(params ReadOnlySpan<T> values) where T : unmanaged => MemoryMarshal.AsBytes(values).ToArray();

    protected static T[] Unpack<T>(byte[] bytes) where T : unmanaged => bytes.Length % Marshal.SizeOf<T>() == 0
        ? MemoryMarshal.Cast<byte, T>(bytes).ToArray()
        : throw new InvalidDataException($"{bytes.Length} bytes are no whole number of {typeof(T).Name}.");
}
