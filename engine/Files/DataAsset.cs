namespace Kelvo.Engine.Files;

/// <summary>
/// Plain data with a name, which bundles keep and which copies of a tree share. It consists of the properties marked with
/// <see cref="Scenes.SettingAttribute"/>; these may hold resources, templates and other data assets, but not in a circle.
/// </summary>
public abstract class DataAsset : EngineObject;
