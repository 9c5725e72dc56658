namespace Kelvo.Main;

/// <summary>The bar of the download dialog.</summary>
public sealed class BundleDownloadProgressDialogViewModel(Resources resources) : ViewModel(resources)
{
    /// <summary>The share of the bundles that is there, 0 to 1.</summary>
    public float Progress { get; set => Set(ref field, value); }
}
