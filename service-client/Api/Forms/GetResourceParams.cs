using System.Globalization;
using KelvoSDK.Networking;

namespace KelvoSDK.Extension.KelvoApp;

/// <summary>Asks for the resource files of one version of their format.</summary>
public sealed class GetResourceParams(int schemaVersion) : IHttpParam
{
    public int SchemaVersion => schemaVersion;

    public WebForm GetParam() => new WebForm().Add("schema_version", SchemaVersion.ToString(CultureInfo.InvariantCulture));
}
