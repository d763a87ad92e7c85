namespace Core;

/// <summary>Returns a negative number if x comes before y, and zero if they are equal.</summary>
public delegate int Compare<in T>(T x, T y);

public interface ICompare<in T>
{
    int Compare(T x, T y);
}

/// <summary>Returns the key by which an element is sorted.</summary>
public delegate K MatchPattern<in T, out K>(T x);

public interface IMap<in T, out K>
{
    K Map(T x);
}
