using System.Collections;

namespace KelvoSDK.Examples.Core;

/// <summary>Puts a picture from the cache or the web into the graphic on its object. The latest request wins.</summary>
public sealed class LoadImage : Component
{
    public static LoadImage On(SceneComponent picture) => picture.Owner.AddComponent<LoadImage>();

    public void Load(WebImage image) => this.StartLoading(LoadWebImage(image));

    public void Load(GpuTexture texture)
    {
        StopAllTasks();
        Display(texture);
    }

    public IEnumerator LoadWebImage(WebImage image)
    {
        if (image.url is not { } url)
            yield break;

        if (LoadImageCacheStorage.Instance.Load(url) is { } cached)
        {
            Display(cached);
            yield break;
        }

        var download = LoadUtil.Download(image, texture =>
        {
            Display(texture);
            LoadImageCacheStorage.Instance.Save(url, texture);
        });
        while (download.MoveNext())
            yield return download.Current;
    }

    private void Display(GpuTexture texture)
    {
        var rawImage = Owner.GetComponent<TextureGraphic>()!;
        rawImage.Color = Color.White;
        rawImage.Texture = texture;
        Owner.GetComponent<LoadImageFitter>()?.Fit(rawImage, texture);
    }
}

/// <summary>Sizes the graphic on its object for each texture that is loaded into it.</summary>
public abstract class LoadImageFitter : SceneComponent
{
    public abstract void Fit(TextureGraphic image, GpuTexture texture);
}
