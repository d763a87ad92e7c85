namespace Core;

/// <summary>Compares types by their full name. Null comes first.</summary>
public sealed class TypeComparer : IComparer<Type>
{
    public int Compare(Type? x, Type? y) => string.CompareOrdinal(x?.FullName, y?.FullName);
}
