using System.ComponentModel.DataAnnotations;
using System.Globalization;
using System.Reflection;
using CitySim.Workshop;

namespace Veyra.Play.Workshop;

/// Settings as text, the same in every language, and brought into their range.
static class SettingValue
{
    internal static IEnumerable<PropertyInfo> Of(Type settings) => settings.GetProperties(BindingFlags.Instance | BindingFlags.Public)
        .Where(static property => property.SetMethod != null);

    internal static bool IsPlain(Type type) => type == typeof(float) || type == typeof(int) || type == typeof(string) || type == typeof(bool) || type.IsEnum;

    /// A condition that isn't there hides nothing. What depends on something hidden is hidden, too.
    internal static bool IsShown(object settings, PropertyInfo property) =>
        property.GetCustomAttribute<VisibleFieldBaseAttribute>() is not { } rule
        || settings.GetType().GetProperty(rule.Condition) is not { } condition || condition.GetValue(settings) is not bool holds
        || holds != rule.Inverted && IsShown(settings, condition);

    internal static string Write(object settings, PropertyInfo property) => property.GetValue(settings) switch
    {
        Vector2 size => FormattableString.Invariant($"{size.X} {size.Y}"),
        Vector3 place => FormattableString.Invariant($"{place.X} {place.Y} {place.Z}"),
        var value => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
    };

    /// False for half a number, which is none yet.
    internal static bool TryRead(object settings, PropertyInfo property, string text)
    {
        try
        {
            if (property.PropertyType == typeof(Vector2) || property.PropertyType == typeof(Vector3))
                return TryReadVector(settings, property, text);
            var value = property.PropertyType.IsEnum ? Enum.Parse(property.PropertyType, text)
                : Convert.ChangeType(text, property.PropertyType, CultureInfo.InvariantCulture);
            property.SetValue(settings, Limit(property, value));
            return true;
        }
        catch (Exception exception) when (exception is FormatException or OverflowException or ArgumentException)
        {
            return false;
        }
    }

    /// <summary>Takes as many numbers as it has, with a space between them.</summary>
    static bool TryReadVector(object settings, PropertyInfo property, string text)
    {
        float[] numbers = [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static word => float.Parse(word, CultureInfo.InvariantCulture))];
        var isFlat = property.PropertyType == typeof(Vector2);
        if (numbers.Length != (isFlat ? 2 : 3))
            return false;
        property.SetValue(settings, isFlat ? new Vector2(numbers) : new Vector3(numbers));
        return true;
    }

    static object Limit(PropertyInfo property, object value)
    {
        if (property.GetCustomAttribute<RangeAttribute>() is not { } range)
            return value;
        var (least, most) = (Convert.ToDouble(range.Minimum, CultureInfo.InvariantCulture), Convert.ToDouble(range.Maximum, CultureInfo.InvariantCulture));
        var number = Convert.ToDouble(value, CultureInfo.InvariantCulture);
        return Convert.ChangeType(double.IsNaN(number) ? least : Math.Clamp(number, least, most), property.PropertyType, CultureInfo.InvariantCulture);
    }
}
