namespace Core;

/// By full name; no type comes before every type.
public sealed class TypeComparer : IComparer<Type>
{
    public int Compare(Type? x, Type? y) => string.CompareOrdinal(x?.FullName, y?.FullName);
}
