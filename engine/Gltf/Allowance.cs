namespace Kelvo.Engine.Gltf;

/// <summary>
/// How much of something a stranger's file may ask for in all. A file can name the same data again and again, so its own
/// length says little about the time and memory that it takes.
/// </summary>
internal sealed class Allowance(long most, string what)
{
    private long spent;

    /// <inheritdoc cref="Spend"/>
    public static void Check(long amount, long most, string what) => new Allowance(most, what).Spend(amount);

    /// <exception cref="InvalidDataException">The allowance does not reach that far.</exception>
    public void Spend(long amount)
    {
        if (amount < 0 || amount > most - spent)
            throw new InvalidDataException(
                FormattableString.Invariant($"The model is too large: it has more than {most:N0} {what}."));

        spent += amount;
    }
}
