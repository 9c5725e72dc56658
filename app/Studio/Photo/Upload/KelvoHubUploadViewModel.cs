#pragma warning disable
namespace Kelvo.Main.Studio.Stage;

public sealed class KelvoHubUploadViewModel(StageViewModel stage)
{
    public void Release() { }
}
