/*
 * Creates options with an inferred type; Some and Create both turn null into no value.
 */
namespace Core;

public static class Option
{
    public static Option<T> None<T>() => default;

    public static Option<T> Some<T>(T value) => new(value);

    public static Option<T> Create<T>(T value) => new(value);

    /// <summary>
    /// Unwraps the nullable, so an int? gives an Option&lt;int&gt;, not an Option&lt;int?&gt;.
    /// </summary>
    public static Option<T> Create<T>(T? value) where T : struct => value.HasValue ? new(value.Value) : default;
}
