namespace Core;

/// <summary>A singleton that is created when it is first used. Main thread only.</summary>
public abstract class LazySingleton<T> where T : LazySingleton<T>, new()
{
    static T? instance;

    public static T Instance => instance ??= new T();
}
