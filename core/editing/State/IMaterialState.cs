using Kelvo.Engine;

namespace KelvoCore.ModelIR.Context.State;

/// <summary>One material of a part, its parameters named by the shader library's keys. It owns its texture states.</summary>
public interface IMaterialState : IDisposable
{
    /// <inheritdoc cref="IPartState.CacheId"/>
    string CacheId { get; }

    /// <inheritdoc cref="IPartState.Revision"/>
    long Revision { get; }

    string GetName();

    string GetId();

    string GetShaderId();

    int GetRenderQueue();

    string[] GetShaderKeywords();

    IReadOnlyDictionary<string, Color[]> GetColorArrayParameters();

    IReadOnlyDictionary<string, float[]> GetFloatArrayParameters();

    IReadOnlyDictionary<string, Matrix4x4[]> GetMatrixArrayParameters();

    IReadOnlyDictionary<string, ITextureState> GetTextureParameters();

    IReadOnlyDictionary<string, Vector4[]> GetVectorArrayParameters();

    /// <summary>A copy with maps and texture states of its own, to be disposed by itself; the value arrays are shared.</summary>
    IMaterialState CloneDeep();
}
