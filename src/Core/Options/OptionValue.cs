using System.Diagnostics.CodeAnalysis;

namespace Veyra.Framework.Utility;

/// A value or nothing. A null reference is nothing. Nothing comes before every value.
public readonly struct Option<TValue>(TValue? value) : IEquatable<Option<TValue>>, IComparable<Option<TValue>>, IComparable
{
    readonly bool _isSome = value is not null;
    readonly TValue? _value = value;

    public static Option<TValue> None => default;

    public static Option<TValue> Some(TValue value) => new(value);

    public static bool operator ==(Option<TValue> a, Option<TValue> b) => a.Equals(b);

    public static bool operator !=(Option<TValue> a, Option<TValue> b) => !a.Equals(b);

    public static bool operator <(Option<TValue> a, Option<TValue> b) => a.CompareTo(b) < 0;

    public static bool operator >(Option<TValue> a, Option<TValue> b) => a.CompareTo(b) > 0;

    public static bool operator <=(Option<TValue> a, Option<TValue> b) => a.CompareTo(b) <= 0;

    public static bool operator >=(Option<TValue> a, Option<TValue> b) => a.CompareTo(b) >= 0;

    public bool IsSome([MaybeNullWhen(false)] out TValue value)
    {
        value = _value;
        return _isSome;
    }

    public bool AreBothNone(Option<TValue> other) => !_isSome && !other._isSome;

    public bool AreBothSome(Option<TValue> other) => _isSome && other._isSome;

    public bool Equals(Option<TValue> other) => Equals(other, EqualityComparer<TValue>.Default);

    public bool Equals(Option<TValue> other, IEqualityComparer<TValue> comparer)
    {
        ArgumentNullException.ThrowIfNull(comparer);
        return AreBothNone(other) || AreBothSome(other) && comparer.Equals(_value!, other._value!);
    }

    public override bool Equals(object? obj) => obj is Option<TValue> other && Equals(other);

    public override int GetHashCode() => _isSome ? _value!.GetHashCode() : int.MinValue;

    public int CompareTo(Option<TValue> other) => CompareTo(other, Comparer<TValue>.Default);

    public int CompareTo(Option<TValue> other, IComparer<TValue> comparer)
    {
        ArgumentNullException.ThrowIfNull(comparer);
        return AreBothSome(other) ? comparer.Compare(_value!, other._value!) : _isSome.CompareTo(other._isSome);
    }

    public int CompareTo(object? obj) => obj is Option<TValue> other ? CompareTo(other) : throw new ArgumentException("obj");

    public override string ToString() => _isSome ? $"Some({_value})" : "None";
}
