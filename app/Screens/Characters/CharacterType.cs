namespace Kelvo;

/// <summary>The body that a character is built on. The numbers are stored.</summary>
public enum CharacterType
{
    Male = 0,
    Female = 1,
}
