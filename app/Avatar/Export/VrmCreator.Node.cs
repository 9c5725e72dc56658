using Kelvo.Main;
using Kelvo.Main.ModelEditor;
using KelvoCore.Common;
using KelvoCore.Common.ScriptableObjects;

namespace Kelvo.View;

/// <summary>The node through which view models have VRM files made. Early requests wait for the page to be placed.</summary>
public sealed class VrmCreator : ComponentNode<Kelvo.VrmCreator>
{
    /// <summary>Null once the page has been placed.</summary>
    private List<Request>? pendingRequests = [];

    /// <summary>Exactly one of the callbacks runs.</summary>
    public void CreateVRMAsync(
        ModelEditorModel model, ShaderLibrary shaderLibrary, string author, string authorOrvaneId,
        Action<byte[]> onSuccess, Action<Exception> onError)
    {
        var request = new Request(model, shaderLibrary, author, authorOrvaneId, onSuccess, onError);
        if (pendingRequests is null)
            Start(request);
        else
            pendingRequests.Add(request);
    }

    protected override void Initialize()
    {
        base.Initialize();
        (var waiting, pendingRequests) = (pendingRequests!, null);
        CallbackCombinatorUtil.ExecuteSequentiallyAsync(
            waiting,
            (request, next, _) =>
                Start(request with { OnSuccess = Then(request.OnSuccess, next), OnError = Then(request.OnError, next) }),
            static () => { }, Log.Exception, Log.Exception);
    }

    protected override void OnBindingContextChanged()
    {
        base.OnBindingContextChanged();
        (BindingContext as MainViewModel)?.VrmCreator = this;
    }

    /// <summary>A callback that throws must not keep the requests behind it waiting.</summary>
    private static Action<T> Then<T>(Action<T> callback, Action next) => result =>
    {
        Callback.Run(result, callback);
        next();
    };

    private void Start(Request request)
    {
        var (model, shaderLibrary, author, authorOrvaneId, onSuccess, onError) = request;
        if (Body is { } body)
            body.CreateVRMAsync(model, shaderLibrary, author, authorOrvaneId, onSuccess, onError);
        else
            onError(new InvalidOperationException("A VRM export cannot start after its view has been destroyed."));
    }

    private sealed record Request(
        ModelEditorModel Model, ShaderLibrary ShaderLibrary, string Author, string AuthorOrvaneId,
        Action<byte[]> OnSuccess, Action<Exception> OnError);
}
