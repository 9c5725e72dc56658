using System.Text.Json.Serialization.Metadata;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Sound;
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Files;

/// <summary>
/// The resources that files keep. A new kind is a <see cref="StoredResource"/> and a row here; whatever consists only of
/// settings needs neither, and derives from <see cref="DataAsset"/>.
/// </summary>
internal static class StoredKinds
{
    private static readonly Kind[] All =
    [
        Row("mesh", (GpuMesh mesh, TreeWriter _) => StoredMesh.Of(mesh)),
        Row("material", (RenderMaterial material, TreeWriter writer) => StoredMaterial.Of(material, writer)),
        Row("texture", (Texture2D texture, TreeWriter _) => StoredTexture.Of(texture)),
        Row("sprite", (Sprite sprite, TreeWriter writer) => StoredSprite.Of(sprite, writer)),
        Row("avatar", (HumanoidAvatar avatar, TreeWriter writer) => StoredAvatar.Of(avatar, writer)),
        Row("clip", (AnimationClip clip, TreeWriter _) => StoredClip.Of(clip)),
        Row("controller", (AnimatorController controller, TreeWriter _) => StoredController.Of(controller)),
        Row("sound", (AudioClip sound, TreeWriter _) => StoredSound.Of(sound)),
        Row("text", (TextAsset text, TreeWriter _) => new StoredText(text.Name, text.Bytes)),
        Row("data", (DataAsset asset, TreeWriter writer) => StoredData.Of(asset, writer)),
    ];

    /// <summary>Whether a setting of this type refers to its value instead of spelling it out.</summary>
    public static bool IsReferredTo(Type type) =>
        type.IsAssignableTo(typeof(EngineObject)) || Array.Exists(All, kind => type.IsAssignableTo(kind.Live));

    public static StoredResource Store(object resource, TreeWriter writer) =>
        Array.Find(All, kind => kind.Live.IsInstanceOfType(resource))?.Store(resource, writer)
        ?? throw new NotSupportedException($"{resource} lies outside the tree, or is of a kind that no file keeps.");

    /// <summary>Tells the JSON serializer of the kinds.</summary>
    public static void Declare(JsonTypeInfo type)
    {
        if (type.Type != typeof(StoredResource))
            return;

        type.PolymorphismOptions = new JsonPolymorphismOptions { TypeDiscriminatorPropertyName = "kind" };
        foreach (var kind in All)
            type.PolymorphismOptions.DerivedTypes.Add(new JsonDerivedType(kind.Stored, kind.Name));
    }

    private static Kind Row<TLive, TStored>(string name, Func<TLive, TreeWriter, TStored> store) where TStored : StoredResource =>
        new(name, typeof(TLive), typeof(TStored), (resource, writer) => store((TLive)resource, writer));

    private sealed record Kind(string Name, Type Live, Type Stored, Func<object, TreeWriter, StoredResource> Store);
}
