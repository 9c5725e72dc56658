namespace KelvoSDK.Networking;

/// <summary>Gives the form that a request sends.</summary>
public interface IHttpParam
{
    WebForm GetParam();
}

/// <summary>Collects the parameters of a call that has no record for them.</summary>
public sealed class ApiRequestParam : IHttpParam
{
    private readonly WebForm form = new();

    /// <inheritdoc cref="WebForm.Add"/>
    public ApiRequestParam AddParam(string key, string? value)
    {
        form.Add(key, value);
        return this;
    }

    /// <inheritdoc cref="WebForm.AddFile"/>
    public ApiRequestParam AddParam(string key, byte[] value)
    {
        form.AddFile(key, value);
        return this;
    }

    public WebForm GetParam() => form;
}
