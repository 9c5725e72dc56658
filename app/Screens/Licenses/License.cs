namespace Kelvo;

/// <summary>The notice of something from another maker that the program is shipped with.</summary>
/// <param name="title">Rich text.</param>
/// <param name="packages">How the names of the packages that it covers begin.</param>
public readonly struct License(string title, string body, params string[] packages)
{
    public readonly string title = title;
    public readonly string body = body;
    internal readonly string[] packages = packages;

    /// <summary>
    /// The texts lie in Notices/, word for word as their packages have them, but with a paragraph on one line so that it wraps to
    /// any width. Of a package that only names its licence, they are that licence's standard text under the package's copyright.
    /// No font is listed: text is set in the system's, and the icons are our own.
    /// </summary>
    public static readonly License[] items =
    [
        Read("<i>.NET</i> LICENSE", "DotNet", "System.", "Microsoft.Extensions.", "Microsoft.DotNet."),
        Read("<i>ASP.NET Core SignalR</i>", "Microsoft", "Microsoft.AspNetCore."),
        Read("<i>Bouncy Castle</i> LICENSE", "BouncyCastle", "BouncyCastle."),
        Read("<i>Dapper</i>", "Dapper", "Dapper"),
        Read("<i>Jitter2</i> LICENSE", "Jitter2", "Jitter2"),
        Read("<i>Jitter2</i> THIRD-PARTY-NOTICES", "Jitter2.ThirdParty"),
        Read("<i>MessagePack for C#</i>", "MessagePack", "MessagePack"),
        Read("<i>Microsoft.Data.Sqlite</i>", "Microsoft", "Microsoft.Data.Sqlite"),
        Read("<i>Microsoft.NET.StringTools</i>", "Microsoft", "Microsoft.NET.StringTools"),
        Read("<i>NVorbis</i> LICENSE", "NVorbis", "NVorbis"),
        Read("<i>Protocol Buffers</i>", "Protobuf", "Google.Protobuf"),
        Read("<i>SDL</i>", "SDL"),
        Read("<i>SDL3-CS</i>", "SDL3-CS", "ppy.SDL3-CS"),
        Read("<i>SharpGLTF</i>", "SharpGLTF", "SharpGLTF."),
        Read("<i>Silk.NET</i>", "SilkNET", "Silk.NET."),
        Read("<i>SkiaSharp, HarfBuzzSharp</i> LICENSE", "SkiaSharp", "SkiaSharp", "HarfBuzzSharp"),
        Read("<i>SQLite</i>", "SQLite"),
        Read("<i>SQLitePCLRaw</i>", "SQLitePCLRaw", "SQLitePCLRaw."),

        // The long ones come last, so that the others can be found.
        Read("<i>Apache License</i>", "Apache-2.0"),
        Read("<i>SkiaSharp, HarfBuzzSharp</i> THIRD-PARTY-NOTICES", "SkiaSharp.ThirdParty"),
        Read("<i>.NET</i> THIRD-PARTY-NOTICES", "DotNet.ThirdParty"),
    ];

    private static License Read(string title, string file, params string[] packages)
    {
        using var reader = new StreamReader(typeof(License).Assembly.GetManifestResourceStream($"Notices/{file}.txt")!);
        return new License(title, reader.ReadToEnd().TrimEnd(), packages);
    }
}
