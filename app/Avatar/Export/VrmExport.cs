using System.Collections;
using System.Reflection;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using Kelvo.Main.Character.Model;
using Kelvo.Main.ModelEditor;
using KelvoCore.Common.Engine;
using KelvoCore.Common.ScriptableObjects;
using KelvoCore.Editing;
using KelvoCore.ModelGraph;
using KelvoCore.ModelGraph.Utils;
using KelvoCore.ModelIR.Builder.Scene;
using KelvoCore.ModelIR.Context;
using KelvoCore.ModelIR.Context.State;
using KelvoSDK;

namespace Kelvo;

/// <summary>The road of one export: a graph and an avatar of its own, merged, normalised and written.</summary>
internal static class VrmExport
{
    private const int QuantumMilliseconds = 10;

    /// <summary>Failures are thrown; however the steps end, they leave nothing behind.</summary>
    public static IEnumerator<object?> Steps(
        ModelEditorModel model, ShaderLibrary shaderLibrary, string author, string authorOrvaneId, Action<byte[]> onWritten)
    {
        VrmDocument document = null!;
        var root = new SceneObject($"vrm-{Guid.NewGuid():D}") { Layer = Layers.Named("VrmCreation") };
        try
        {
            var graphBuilder = new GraphBuilder(model.Context.RestorationInfo, null, LiveAvatar.TextureQuality);
            using var graph = new Graph();
            using var avatar = new AvatarContext(new SceneAvatarBuilder(shaderLibrary, root));
            var build = graphBuilder.Build(graph, model.Context.CommittedModel);
            using (build as IDisposable)
            {
                foreach (var step in Sliced(build))
                    yield return step;
            }

            // Loaded on other threads first, so that neither the plug-ins nor the rendering decode an image within a frame.
            foreach (var step in Sliced(graph.LoadTextures().Concat(graph.StepPlugins(sync: true)).GetEnumerator()))
                yield return step;

            yield return null;

            using (var rendered = ProjectRenderingUtil.Render(graph, null))
                avatar.State = VrmStateOptimizer.Optimize(rendered);

            yield return null;

            avatar.Build(needsUpdateAvatar: true);
            CheckBuilt(root, avatar.State);

            // The avatar stands in the scene for some more frames, and no camera is to see it, whatever its mask.
            root.GetComponentsInTree<Renderer>().ForEach(renderer => renderer.Enabled = false);
            yield return null;

            graphBuilder.CleanupCache(graph);
            yield return null;

            using var export = VrmModelUtil.Export(root, taken => document = taken).GetEnumerator();
            foreach (var step in Sliced(export))
                yield return step;

            yield return null;
        }
        finally
        {
            root.DestroyNow();
        }

        Describe(document.Extension, model.Name ?? "", author, authorOrvaneId);
        var writing = Task.Run(document.ToGlb);
        do
            yield return null;
        while (!writing.IsCompleted);

        onWritten(writing.GetAwaiter().GetResult());
    }

    private static IEnumerable<object?> Sliced(IEnumerator steps)
    {
        for (var slices = CoroutineUtil.ScheduleGreedilyWithTimeQuantum(steps, QuantumMilliseconds); slices.MoveNext();)
            yield return slices.Current;
    }

    /// <summary>The builder only logs its failures, and a character with parts missing must not pass for a success.</summary>
    private static void CheckBuilt(SceneObject root, AvatarState state)
    {
        static bool IsWhole(PartStateEntry part) =>
            part.SceneObject?.GetComponent<Renderer>()?.Mesh?.VertexCount
                == part.PartState.GetMeshState().GetMesh().Vertices.Length;

        if (root.GetComponent<Animator>()?.Avatar is null || !state.GetPartEntries().All(IsWhole))
            throw new InvalidOperationException("The avatar to be exported could not be built; the log says why.");
    }

    private static void Describe(VrmExtension extension, string title, string author, string authorOrvaneId)
    {
        var product = typeof(VrmExport).Assembly.GetCustomAttribute<AssemblyProductAttribute>()!.Product;
        extension.ExporterVersion = $"{product}-{AppInfo.Version}";
        extension.Meta = new VrmMeta
        {
            Title = title,
            Author = author,
            Version = "1.0.0",
            ContactInformation = ContactAddress(authorOrvaneId),
            Texture = extension.Meta.Texture,
            AllowedUserName = "OnlyAuthor",
            CommercialUssageName = "Disallow",
            SexualUssageName = "Disallow",
            ViolentUssageName = "Disallow",
            LicenseName = "Redistribution_Prohibited",
        };
    }

    /// <summary>The author's page; "" while the services are on this machine, where nobody else finds it.</summary>
    private static string ContactAddress(string authorOrvaneId)
    {
        if (!EnvironmentConfig.HasServices || new Uri(EnvironmentConfig.HttpHostUrl).IsLoopback)
            return "";

        var users = Texts.CurrentCrowdinLanguageCode == "ja" ? "/users/" : "/en/users/";
        return EnvironmentConfig.HttpHostUrl + users + authorOrvaneId;
    }
}
