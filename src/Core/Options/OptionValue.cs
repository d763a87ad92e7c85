/*
 * Holds a value together with a flag that says whether it exists. Equality, ordering and hashing
 * look at the flag first and touch the value only if it is set. The overloads with a comparer or
 * delegate follow the same rules and replace only the treatment of two present values. The
 * operators rest on Equals and CompareTo, so a change there changes them too.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Core;

/// <summary>An optional value. Null counts as no value, and no value is less than any value.</summary>
public readonly struct Option<TValue>(TValue? value)
    : IEquatable<Option<TValue>>, IStructuralEquatable, IComparable<Option<TValue>>, IComparable, IStructuralComparable
{
    /// <summary>
    /// Needed because the value alone can't tell a missing number from zero: new
    /// Option&lt;int&gt;(0) has a value, while default skips this initialiser, leaves the flag
    /// false and so equals None.
    /// </summary>
    readonly bool isSome = value is not null;
    readonly TValue? value = value;

    public static Option<TValue> None => default;

    public static Option<TValue> Some(TValue value) => new(value);

    public static bool operator ==(Option<TValue> a, Option<TValue> b) => a.Equals(b);

    public static bool operator !=(Option<TValue> a, Option<TValue> b) => !a.Equals(b);

    public static bool operator <(Option<TValue> a, Option<TValue> b) => a.CompareTo(b) < 0;

    public static bool operator >(Option<TValue> a, Option<TValue> b) => a.CompareTo(b) > 0;

    public static bool operator <=(Option<TValue> a, Option<TValue> b) => a.CompareTo(b) <= 0;

    public static bool operator >=(Option<TValue> a, Option<TValue> b) => a.CompareTo(b) >= 0;

    /// <summary>
    /// Without a value, the out parameter receives the default of the type, so check the result
    /// before using it.
    /// </summary>
    public bool IsSome([MaybeNullWhen(false)] out TValue value)
    {
        value = this.value;
        return isSome;
    }

    public bool AreBothNone(Option<TValue> other) => !isSome && !other.isSome;

    public bool AreBothSome(Option<TValue> other) => isSome && other.isSome;

    /// <summary>
    /// Two missing values are equal, and a missing one never equals a present one; the comparer
    /// runs only if both exist.
    /// </summary>
    public bool Equals(Option<TValue> other) =>
        AreBothNone(other) || AreBothSome(other) && EqualityComparer<TValue>.Default.Equals(value, other.value);

    public bool Equals(Option<TValue> other, IEqualityComparer<TValue> comparer)
    {
        ArgumentNullException.ThrowIfNull(comparer);
        return Equals(other, comparer.Equals);
    }

    public bool Equals(Option<TValue> other, Func<TValue, TValue, bool> equals) =>
        AreBothNone(other) || AreBothSome(other) && equals(value!, other.value!);

    /// <summary>
    /// The lambda adapts the untyped comparer to the delegate overload; an object of another type
    /// is unequal.
    /// </summary>
    public bool Equals(object? obj, IEqualityComparer comparer) =>
        obj is Option<TValue> other && Equals(other, (a, b) => comparer.Equals(a, b));

    public override bool Equals(object? obj) => obj is Option<TValue> other && Equals(other);

    /// <summary>
    /// The overloads share int.MinValue for a missing value. A present value may have the same
    /// hash, which is harmless because Equals still tells them apart.
    /// </summary>
    public override int GetHashCode() => isSome ? value!.GetHashCode() : int.MinValue;

    public int GetHashCode(IEqualityComparer<TValue> comparer)
    {
        ArgumentNullException.ThrowIfNull(comparer);
        return isSome ? comparer.GetHashCode(value!) : int.MinValue;
    }

    public int GetHashCode(Func<TValue, int> hash) => isSome ? hash(value!) : int.MinValue;

    public int GetHashCode(IEqualityComparer comparer) => isSome ? comparer.GetHashCode(value!) : int.MinValue;

    /// <summary>
    /// If a value is missing, the flags decide, and false sorts before true: None against Some(-5)
    /// gives -1, two Nones give 0. Two present values need a type that can be compared, or the
    /// default comparer throws.
    /// </summary>
    public int CompareTo(Option<TValue> other) =>
        AreBothSome(other) ? Comparer<TValue>.Default.Compare(value, other.value) : isSome.CompareTo(other.isSome);

    public int CompareTo(Option<TValue> other, IComparer<TValue> comparer)
    {
        ArgumentNullException.ThrowIfNull(comparer);
        return CompareTo(other, comparer.Compare);
    }

    public int CompareTo(Option<TValue> other, Func<TValue, TValue, int> compare) =>
        AreBothSome(other) ? compare(value!, other.value!) : isSome.CompareTo(other.isSome);

    public int CompareTo(object? obj, IComparer comparer) =>
        obj is Option<TValue> other ? CompareTo(other, (a, b) => comparer.Compare(a, b)) : throw new ArgumentException("other");

    public int CompareTo(object? obj) => obj is Option<TValue> other ? CompareTo(other) : throw new ArgumentException("obj");

    public override string ToString() => isSome ? $"Some({value})" : "None";
}
