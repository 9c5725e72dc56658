using Kelvo.Main.Character;
using Kelvo.Persistency;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace Kelvo.Main.ModelEditor;

/// <summary>
/// A stored model before an edit was confirmed. If the disk refuses that edit and the user then discards it, this is put back.
/// The pictures are held in memory, since any save in between deletes their files.
/// </summary>
internal sealed record FormerLook(Model Document, LookPictures Pictures, bool IsTemporary)
{
    public static FormerLook Of(ModelEditorModel editor, CharacterModel character, StateStore store)
    {
        var model = editor.ModelId;
        var pictures = new LookPictures();
        pictures.Models[model] = Read(store.GetThumbnailFullPathForModelId(model));
        pictures.Characters[character.id] = Read(store.GetThumbnailFullPathForCharacterId(character.id));
        pictures.Portraits[model] = Read(store.GetKelvoHubPortraitThumbnailFullPathForModelId(model));
        pictures.FullBodies[model] = Read(store.GetKelvoHubFullbodyThumbnailFullPathForModelId(model));
        return new(editor.Context.CommittedModel, pictures, character.isTemporary);

        // A picture that has gone missing must not stop the edit from being saved.
        byte[] Read(string? path)
        {
            byte[] bytes = [];
            if (path is not null)
                Callback.Run(() => bytes = store.ReadSideFile(path));

            return bytes;
        }
    }
}
