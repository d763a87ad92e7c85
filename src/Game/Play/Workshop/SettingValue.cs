using System.ComponentModel.DataAnnotations;
using System.Globalization;
using System.Reflection;
using CitySim.Workshop;

namespace Veyra.Play.Workshop;

/// <summary>Converts settings to and from text, independent of the language, and limits them to their range.</summary>
static class SettingValue
{
    /// <summary>Returns the settings of a class, beginning with those of its base class.</summary>
    internal static IEnumerable<PropertyInfo> Of(Type settings) => settings.GetProperties(BindingFlags.Instance | BindingFlags.Public)
        .Where(static property => property.SetMethod != null).OrderBy(property => property.DeclaringType == settings);

    internal static bool IsPlain(Type type) => type == typeof(float) || type == typeof(int) || type == typeof(string)
        || type == typeof(bool) || type.IsEnum;

    /// <summary>
    /// Returns whether a setting is shown. It is hidden if its condition isn't met, or if the setting that it depends on is hidden.
    /// </summary>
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

    /// <summary>Reads a value. Returns false if the text isn't a valid number yet.</summary>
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

    /// <summary>Reads a vector from numbers separated by spaces.</summary>
    static bool TryReadVector(object settings, PropertyInfo property, string text)
    {
        float[] numbers = [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(static word => float.Parse(word, CultureInfo.InvariantCulture))];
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
        var (least, most) = (Convert.ToDouble(range.Minimum, CultureInfo.InvariantCulture),
            Convert.ToDouble(range.Maximum, CultureInfo.InvariantCulture));
        var number = Convert.ToDouble(value, CultureInfo.InvariantCulture);
        return Convert.ChangeType(double.IsNaN(number) ? least : Math.Clamp(number, least, most),
            property.PropertyType, CultureInfo.InvariantCulture);
    }
}
