using System.Collections;
using Kelvo.Engine.Scenes;
using Kelvo.Main.ModelEditor;
using KelvoCore.Common.ScriptableObjects;

namespace Kelvo;

/// <summary>Turns edited characters into VRM files over several frames, without touching the avatar on show.</summary>
public sealed class VrmCreator : Component
{
    /// <summary>Runs <see cref="CreateVRMCoroutine"/> as a task of this component.</summary>
    public void CreateVRMAsync(
        ModelEditorModel model, ShaderLibrary shaderLibrary, string author, string authorOrvaneId,
        Action<byte[]> onSuccess, Action<Exception> onError)
    {
        var steps = CreateVRMCoroutine(model, shaderLibrary, author, authorOrvaneId, onSuccess, onError);
        if (!Owner.IsActiveInHierarchy || StartTask(steps) is null)
            onError(new InvalidOperationException("A VRM export cannot start while its object is inactive."));
    }

    /// <summary>
    /// The steps of one export. Once it has begun, exactly one callback runs, after all that it made has been released;
    /// an export that is stopped reports an <see cref="OperationCanceledException"/>.
    /// </summary>
    public static IEnumerator CreateVRMCoroutine(
        ModelEditorModel model, ShaderLibrary shaderLibrary, string author, string authorOrvaneId,
        Action<byte[]> onSuccess, Action<Exception> onError)
    {
        byte[]? file = null;
        Exception? failure = null;
        var steps = VrmExport.Steps(model, shaderLibrary, author, authorOrvaneId, bytes => file = bytes);
        try
        {
            while (Advance())
                yield return steps.Current;
        }
        finally
        {
            steps.Dispose();
            if (file is null)
                onError(failure ?? new OperationCanceledException("The VRM export was stopped."));
        }

        if (file is not null)
            onSuccess(file);

        bool Advance()
        {
            try
            {
                return steps.MoveNext();
            }
            catch (Exception exception)
            {
                failure = exception;
                return false;
            }
        }
    }
}
