using Kelvo.Engine.Drawing;
using Kelvo.Persistency;

namespace Kelvo.Main.Character.Model;

/// <summary>One saved model of a character.</summary>
public sealed class ModelModel
{
    public readonly string id;
    public string name;

    /// <summary>Its id on the sharing service; null or empty until the first upload.</summary>
    public string? kelvoHubId;

    /// <summary>The program's version at the last upload. "" stands for a change since then, null for no upload.</summary>
    public string? lastKelvoHubUploadedApplicationVersion;

    private readonly StateStore persistency;
    private readonly StoredThumbnail picture;

    private ModelModel(StateStore persistency, string id, string name)
    {
        this.persistency = persistency;
        this.id = id;
        this.name = name;
        picture = new StoredThumbnail(persistency, () => persistency.GetThumbnailFullPathForModelId(id));
    }

    public Texture2D? thumbnail => picture.Texture;

    /// <summary>Grows with each change, so that an upload can tell whether what it sent is still the model.</summary>
    public int Revision { get; private set; }

    /// <summary>
    /// Whether it was deleted or its user has logged out, which ends its uploads. It stays true: each login makes new records.
    /// </summary>
    public bool IsGone { get; set; }

    public static ModelModel CreateWithId(StateStore persistency, string id, string name) =>
        new(persistency, id, name) { lastKelvoHubUploadedApplicationVersion = "" };

    public static ModelModel CreateWithPersistencyState(StateStore persistency, Stored.Model state) =>
        new(persistency, state.Id, state.Name)
        {
            kelvoHubId = state.KelvoHubModelId,
            lastKelvoHubUploadedApplicationVersion = state.LastKelvoHubUploadedApplicationVersion,
        };

    /// <summary>Has the sharing service get it anew. Its look has changed, or a name under which it is shown there.</summary>
    public void MarkChanged()
    {
        lastKelvoHubUploadedApplicationVersion = "";
        Revision++;
    }

    /// <summary>A model of the same name that was never uploaded. The next save gives it a copy of this one's file.</summary>
    public ModelModel Duplicate()
    {
        var copy = new ModelModel(persistency, $"{Guid.NewGuid():N}", name);
        persistency.CopyKelvoFile(id, copy.id);
        return copy;
    }

    public Stored.Model ToPersistencyState() =>
        Stored.Model.Create(id, name, kelvoHubId, lastKelvoHubUploadedApplicationVersion, Stored.ModelSaveState.Existing);

    public void EnsureThumbnail(bool forceReload) => picture.Ensure(forceReload);

    public void DestroyThumbnail() => picture.Destroy();
}
