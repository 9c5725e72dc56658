using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Tests.Drawing;
using Kelvo.Engine.Vrm;

namespace Kelvo.Engine.Tests.Vrm;

/// <summary>A scene into which the <see cref="ForeignFile"/> has been loaded.</summary>
public abstract class ForeignModelTest : DrawingTest
{
    protected ForeignModelTest() => Model = VrmImporter.Parse(ForeignFile.Create().ToBytes()).Load();

    protected SceneObject Model { get; }

    protected static SkinnedRenderer FaceOf(SceneObject root) => root.GetComponentsInTree<SkinnedRenderer>()[1];
}
