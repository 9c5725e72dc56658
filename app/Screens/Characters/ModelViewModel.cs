using Kelvo.Engine.Drawing;

namespace Kelvo.Main.Character.Model;

/// <summary>A model as its character's list shows it.</summary>
public sealed class ModelViewModel(CharacterViewModel character, ModelModel model) : ViewModel(character.Resources)
{
    public CharacterViewModel Character { get; } = character;

    public string Id => model.id;

    public string Name => model.name;

    public Texture2D? Thumbnail => model.thumbnail;

    /// <summary>Has it uploaded anew even under its old name, since its page also shows the character's.</summary>
    public void Rename(string name)
    {
        Set(ref model.name, name, nameof(Name));
        model.MarkChanged();
    }

    public void EnsureThumbnail(bool forceReload)
    {
        model.EnsureThumbnail(forceReload);
        OnPropertyChanged(nameof(Thumbnail));
    }

    public void DestroyThumbnail()
    {
        model.DestroyThumbnail();
        OnPropertyChanged(nameof(Thumbnail));
    }
}
