/*
 * Serves a binding both ways: LiveBinding converts what it read to the property's type, and what
 * it writes back to the member's type. The cases of TryConvert are tried from the top, and a value
 * that fits none gives false instead of an exception.
 */
using System.Globalization;

namespace Kelvo.Engine.Markup;

/// <summary>
/// Fits a bound value to the type at the other end: numbers to numbers and enumerations, anything to text and back.
/// </summary>
internal static class ValueConversion
{
    public static bool TryConvert(object? value, Type type, out object? converted)
    {
        var plainType = Nullable.GetUnderlyingType(type) ?? type;
        if (value is null)
        {
            converted = null;
            // Null fits a class or a nullable: for int? the plain type is int, which differs, so
            // this is true; for int it is false.
            return !type.IsValueType || plainType != type;
        }

        converted = value switch
        {
            _ when plainType.IsInstanceOfType(value) => value,
            _ when plainType == typeof(string) => Convert.ToString(value, CultureInfo.CurrentCulture),
            Color32 color when plainType == typeof(Color) => (Color)color,
            string text when IsNumber(plainType) => Parse(text, plainType),
            int number when plainType.IsEnum => Enum.ToObject(plainType, number),
            IConvertible number when IsNumber(plainType) && (value is Enum || IsNumber(value.GetType())) =>
                ToNumber(number, plainType),
            _ => null,
        };
        return converted is not null;
    }

    /// <summary>
    /// The type code of an enumeration is that of its underlying number, hence the separate test.
    /// The range leaves out bool and char.
    /// </summary>
    private static bool IsNumber(Type type) =>
        !type.IsEnum && Type.GetTypeCode(type) is >= TypeCode.SByte and <= TypeCode.Decimal;

    /// <summary>
    /// Text passes through a double, so "2.6" becomes 3 for an int, while "1e39" is refused even
    /// for a double, being infinite as a float.
    /// </summary>
    private static object? Parse(string text, Type type) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.CurrentCulture, out var number) && float.IsFinite((float)number)
            ? ToNumber(number, type)
            : null;

    private static object? ToNumber(IConvertible number, Type type)
    {
        try
        {
            // A value out of range, such as 300 for a byte, throws here and ends as a failed
            // conversion.
            return number.ToType(type, CultureInfo.InvariantCulture);
        }
        catch (OverflowException)
        {
            return null;
        }
    }
}
