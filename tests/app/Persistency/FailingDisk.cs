using Kelvo.Persistency;

namespace Kelvo.Tests;

/// <summary>A disk on which one change fails, a write after half of its bytes.</summary>
/// <param name="failingStep">Which change fails, counted from 0.</param>
/// <param name="crashes">Whether nothing reaches the disk after it, as if the program had died there.</param>
internal sealed class FailingDisk(int failingStep, bool crashes = false) : Disk
{
    private int step;

    public bool HasFailed => step > failingStep;

    public override void Write(string path, byte[] bytes, bool flush)
    {
        if (step == failingStep)
            base.Write(path, bytes[..(bytes.Length / 2)], flush: false);

        Step();
        base.Write(path, bytes, flush: false);
    }

    public override void Move(string from, string to)
    {
        Step();
        base.Move(from, to);
    }

    public override void Delete(string path)
    {
        Step();
        base.Delete(path);
    }

    private void Step()
    {
        if (step++ == failingStep || (crashes && HasFailed))
            throw new IOException("No space left on device");
    }
}
