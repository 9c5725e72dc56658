using Kelvo;
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Showroom;

try
{
    using var host = new WindowHost("Kelvo", width: 1100, height: 800);
    Initializer.Initialize();
    new SceneObject("Showroom").AddComponent(new Showroom(LocalServicesConnection.BuiltContentFolder));
    host.Run();
    return 0;
}
catch (WindowException failure)
{
    Console.Error.WriteLine(failure.Message);
    return 1;
}
