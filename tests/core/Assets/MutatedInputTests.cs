/*
 * Feeds damaged bytes to the asset loaders and the PNG reader, and checks that each input either
 * loads or ends in a listed exception. Survive runs the loop: it takes an input from a delegate,
 * reads it, checks the exception's type and bounds the memory allocated. Mutate does the damage,
 * drawing from the one seeded random field. A separate test nests bones deeper than the protobuf
 * parser accepts.
 */
using Google.Protobuf;
using KelvoCore.Common;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Tests.Foundation;

namespace KelvoCore.Tests.Assets;

/// <summary>Damaged messages and PNG files either load or end in one of our errors, without taking much memory.</summary>
public sealed class MutatedInputTests
{
    private const int Rounds = 1500;
    /// <summary>
    /// 2 &lt;&lt; 20 is 2,097,152 bytes, counted over one read with garbage included, not just what
    /// is still held afterwards.
    /// </summary>
    private const int MostBytesPerInput = 2 << 20;

    /// <summary>
    /// The fixed seed repeats the same damage on each run. xUnit makes a new instance per test
    /// case, but the asset kinds share one, so moving a sample changes the inputs of those after
    /// it.
    /// </summary>
    private readonly Random random = new(1);

    [Fact]
    public void Damaged_assets_fail_cleanly() => Assert.All(SampleAssets.All(), kind => Survive(
        () => Mutate(kind.Message.ToByteArray()),
        kind.Read,
        typeof(InvalidProtocolBufferException), typeof(InvalidDataException), typeof(MissingMessageFieldException),
        typeof(InvalidOperationException), typeof(InvalidCastException), typeof(ArgumentException)));

    [Fact]
    public void Bones_nested_without_end_are_refused_before_the_stack_runs_out()
    {
        var bone = Geometry.Tree("leaf");
        // 500 links above the leaf go far past the parser's default limit of 100 nested messages.
        for (var depth = 0; depth < 500; depth++)
            bone = Geometry.Tree("link", bone);

        var message = new Pb.SkeletonAsset { AssetHeader = new(), Skeleton = bone.AsSkeleton().ToProtobuf() };

        Assert.Throws<InvalidProtocolBufferException>(() => SampleAssets.Load<SkeletonAsset, Pb.SkeletonAsset>(message));
    }

    [Theory]
    [InlineData(TinyPng.Rgba, 8, false)]
    [InlineData(TinyPng.Rgb, 16, true)]
    [InlineData(TinyPng.Indexed, 4, true)]
    [InlineData(TinyPng.Grey, 2, false)]
    public void Damaged_PNG_files_fail_cleanly(byte colorType, byte depth, bool interlaced)
    {
        var header = TinyPng.Header(9, 7, colorType, depth, interlaced);
        // Values 0 to 4 are the valid PNG filter types, so a row can start at any byte. The
        // largest case, 16-bit RGB interlaced, needs 392 of the 500 bytes: 378 of samples and 14
        // filter bytes.
        var rows = random.GetItems<byte>([0, 1, 2, 3, 4], 500);
        // 16 RGB entries of 3 bytes, enough for any 4-bit index.
        var palette = new byte[48];

        // Damage beneath intact checksums is what a hostile file has, and the only kind that gets past the chunks.
        Survive(
            () => random.Next(4) switch
            {
                0 => TinyPng.Of(Mutate(header), rows, palette),
                1 => TinyPng.Of(header, Mutate(rows), palette),
                2 => TinyPng.Of(header, rows, Mutate(palette)),
                _ => Mutate(TinyPng.Of(header, rows, palette)),
            },
            png => PNGUtil.LoadPNGToRGBABytes(png, invertY: true, out _, out _),
            typeof(InvalidDataException), typeof(NotSupportedException));
    }

    private static void Survive(Func<byte[]> nextInput, Action<byte[]> read, params Type[] clearErrors)
    {
        var refused = 0;
        for (var round = 0; round < Rounds; round++)
        {
            var input = nextInput();
            // Taken after the input is made, so the cost of the damage itself is not counted.
            var before = GC.GetAllocatedBytesForCurrentThread();
            if (Record.Exception(() => read(input)) is { } error)
            {
                refused++;
                // Compares exact types: an ArgumentNullException fails even where
                // ArgumentException is listed.
                if (!clearErrors.Contains(error.GetType()))
                    Assert.Fail($"{Convert.ToHexString(input)} ended in {error}");
            }

            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, MostBytesPerInput);
        }

        // At least one input must fail and at least one must load, or the damage was too weak or
        // too strong to test anything.
        Assert.InRange(refused, 1, Rounds - 1);
    }

    private byte[] Mutate(byte[] bytes)
    {
        var (at, other) = (random.Next(bytes.Length), random.Next(bytes.Length));
        // Needs at least one byte, and returns a new array. Case 1 drops a span when at < other
        // and repeats one when at > other: with 8 bytes, 2 and 5 give 5 bytes, 5 and 2 give 11.
        // The five bytes of case 2 read as the varint 2147483647, a huge length or count.
        return random.Next(5) switch
        {
            0 => bytes[..at],
            1 => [.. bytes[..at], .. bytes[other..]],
            2 => [.. bytes[..at], 0xFF, 0xFF, 0xFF, 0xFF, 0x07, .. bytes[(at + 1)..]],
            3 => [.. bytes[..at], (byte)(bytes[at] ^ (1 << random.Next(8))), .. bytes[(at + 1)..]],
            _ => [.. bytes[..at], (byte)random.Next(256), .. bytes[(at + 1)..]],
        };
    }
}
