namespace Core;

/// Below zero when x comes before y, zero when they are equal.
public delegate int Compare<in T>(T x, T y);

public interface ICompare<in T>
{
    int Compare(T x, T y);
}

/// The key by which an element is sorted.
public delegate K MatchPattern<in T, out K>(T x);

public interface IMap<in T, out K>
{
    K Map(T x);
}
