namespace Core;

/// A plain object of which there is one, made when it is first asked for. Main thread only.
public abstract class LazySingleton<T> where T : LazySingleton<T>, new()
{
    static T? instance;

    public static T Instance => instance ??= new T();
}
