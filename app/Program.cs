using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

try
{
    using var host = new WindowHost("Kelvo", width: 1100, height: 800);
    new SceneObject("Camera").AddComponent(new Camera { BackgroundColor = new Color(0.89f, 0.925f, 0.97f) });
    host.Run();
    return 0;
}
catch (WindowException failure)
{
    Console.Error.WriteLine(failure.Message);
    return 1;
}
