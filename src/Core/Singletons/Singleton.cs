namespace Core;

/// <summary>A singleton that is created before its first use. Thread-safe.</summary>
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    static readonly T instance = new();

    public static T Instance => instance;
}
