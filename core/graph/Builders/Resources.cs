namespace KelvoCore.Editing;

/// <summary>What a host may lend to a <see cref="GraphBuilder"/>. No builder needs anything yet.</summary>
public sealed class Resources;
