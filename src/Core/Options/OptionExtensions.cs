/*
 * Lets options be created, transformed and unwrapped in call chains. Each step asks IsSome for the
 * value and runs its callback only if there is one; otherwise the missing value passes on as
 * default.
 */
namespace Core;

public static class OptionExtensions
{
    public static Option<T> Some<T>(this T value) => Option.Some(value);

    public static Option<T> AsOption<T>(this T value) => Option.Create(value);

    public static Option<T> AsOption<T>(this T? value) where T : struct => Option.Create(value);

    public static U Match<T, U>(this Option<T> option, Func<T, U> onIsSome, Func<U> onIsNone)
    {
        // Both callbacks are checked up front, so a null one is found whichever case applies.
        ArgumentNullException.ThrowIfNull(onIsSome);
        ArgumentNullException.ThrowIfNull(onIsNone);
        return option.IsSome(out var value) ? onIsSome(value) : onIsNone();
    }

    public static bool IsSome<T>(this Option<T> option) => option.IsSome(out _);

    public static bool IsNone<T>(this Option<T> option) => !option.IsSome(out _);

    /// <summary>
    /// The binder returns an option itself, so the result isn't nested.
    /// </summary>
    public static Option<U> Bind<T, U>(this Option<T> option, Func<T, Option<U>> binder)
    {
        ArgumentNullException.ThrowIfNull(binder);
        return option.IsSome(out var value) ? binder(value) : default;
    }

    public static Option<U> Map<T, U>(this Option<T> option, Func<T, U> mapper)
    {
        ArgumentNullException.ThrowIfNull(mapper);
        // A mapper that returns null yields no value, because Some drops null.
        return option.IsSome(out var value) ? Option.Some(mapper(value)) : default;
    }

    /// <summary>
    /// For mappers that return a nullable struct: Map would give an Option&lt;int?&gt;, this gives
    /// an Option&lt;int&gt;.
    /// </summary>
    public static Option<U> MapNullable<T, U>(this Option<T> option, Func<T, U?> mapper) where U : struct
    {
        ArgumentNullException.ThrowIfNull(mapper);
        return option.IsSome(out var value) ? mapper(value).AsOption() : default;
    }

    public static T DefaultValue<T>(this Option<T> option, T defaultValue) => option.IsSome(out var value) ? value : defaultValue;

    public static Option<T> Filter<T>(this Option<T> option, Func<T, bool> predicate) =>
        option.IsSome(out var value) && predicate(value) ? option : default;
}
