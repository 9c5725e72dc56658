using System.Collections;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace KelvoSDK;

/// <summary>Brings one model into the scene. Its callbacks are set first; it is used once.</summary>
public interface IModelLoader
{
    Action<float>? OnProgress { get; set; }

    Action<Exception>? OnError { get; set; }

    /// <summary>Gets the model's root, with its meshes shown.</summary>
    Action<SceneObject>? OnVrmModelLoaded { get; set; }

    /// <summary>A model that asks for more is an error.</summary>
    ModelLimits Limits { get; set; }

    void Load();
}

/// <summary>Reads a cache.</summary>
public interface IModelLoadable
{
    /// <summary>Runs on the worker, and counts as a use of the entry.</summary>
    byte[] Load(DownloadLicense license);

    /// <summary>Forgets an entry whose file is damaged, so that the next load downloads it again.</summary>
    void Drop(DownloadLicense license);
}

/// <summary>Writes a cache.</summary>
public interface IModelSavable
{
    /// <summary>Runs off the main thread.</summary>
    void Save(DownloadLicense license, byte[] downloadedData);
}

/// <summary>Runs the stepped task of a loader.</summary>
public interface ICoroutineHandlable
{
    void RunFrameTask(IEnumerator steps);
}
