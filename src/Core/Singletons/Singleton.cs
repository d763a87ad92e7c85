namespace Core;

/// A plain object of which there is one, made before its first use.
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    static readonly T instance = new();

    public static T Instance => instance;
}
