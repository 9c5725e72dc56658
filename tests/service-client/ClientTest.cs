using Kelvo.Engine.Files;
using KelvoSDK.Crypt;

namespace KelvoSDK.Tests;

/// <summary>Sets the client up in an empty data folder. A test that leaves an error in the log fails.</summary>
public abstract class ClientTest : IDisposable
{
    protected const string Redirect = "kelvo://signed-in";

    private const string Password = "0123456789abcdef0123456789abcdef";

    private readonly ScratchFolders folders = new();

    protected ClientTest(string clientId, string secret)
    {
        Configuration = new SDKConfiguration(clientId, secret, Password, Pages.Add)
        {
            AndroidUrlScheme = Redirect, Scope = SDKConfiguration.ScopeKind.All,
        };
        Login.Init(Configuration.AuthenticateMetaData);
    }

    protected static IAuthentication Login => Authentication.Instance;

    protected static RijndaelEncryption Cipher => new(Password);

    protected static IOAuthAccount Stored => new OAuthLoader(PathUtil.OAuthFilePath, Cipher).Load();

    protected TestHost Host { get; } = new();

    protected SDKConfiguration Configuration { get; }

    /// <summary>The addresses that the browser was told to open.</summary>
    protected List<string> Pages { get; } = [];

    public virtual void Dispose()
    {
        var errors = Host.Errors;
        Host.Dispose();
        folders.Dispose();
        Assert.Empty(errors);
    }

    protected static void Store(string json) => OAuthAccount.FromJson(json)!.Save(PathUtil.OAuthFilePath, Cipher);

    /// <summary>Waits for a call's result, or throws its error. A second callback is an error in the log.</summary>
    protected T Call<T>(Action<Action<T>, Action<ApiErrorFormat>> call) =>
        Host.Await<T>((done, fail) => call(done, error => fail(new ApiRequestFailException(error))));

    protected ApiErrorFormat ErrorOf<T>(Action<Action<T>, Action<ApiErrorFormat>> call) =>
        Assert.Throws<ApiRequestFailException>(() => Call(call)).Error;

    protected bool LogInWithStoredToken() => Host.Await<bool>(Login.AuthorizeWithExistAccount);

    protected void ExpectLoggedError()
    {
        Assert.NotEmpty(Host.Errors);
        Host.ClearLog();
    }
}
