using System.Collections;
using Kelvo.Desktop;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

namespace KelvoSDK.Example;

/// <summary>Loads the service's pictures in stepped tasks. One that cannot be had changes nothing and logs nothing.</summary>
public static class LoadUtil
{
    public static IEnumerator LoadThumbnail(CharacterModel characterModel, TextureGraphic rawImage) =>
        LoadThumbnail(characterModel.portrait_image.sq150, rawImage);

    public static IEnumerator LoadThumbnail(WebImage image, TextureGraphic rawImage) => Download(image, texture =>
    {
        rawImage.Color = Color.White;
        rawImage.Texture = texture;
    });

    public static IEnumerator Download(WebImage image, Action<Texture2D> onLoaded)
    {
        if (Device.ReadWebAddress(image.url) is not { } address)
            yield break;

        var isDone = false;
        Picture? picture = null;
        new WebGet(address).Send(result => Background.Run(() => Picture.Decode(result.ThrowIfFailed().Body), decoded =>
        {
            picture = decoded;
            isDone = true;
        }, _ => isDone = true));
        yield return Wait.Until(() => isDone);
        if (picture is not null)
            onLoaded(new Texture2D(picture, hasMipmaps: true) { Wrap = TextureWrap.Clamp });
    }

    /// <summary>Takes the place of the component's earlier task. A hidden component loads nothing.</summary>
    public static void StartLoading(this SceneComponent owner, IEnumerator steps)
    {
        owner.StopAllTasks();
        if (owner.IsActiveAndEnabled)
            owner.StartTask(steps);
    }
}
