namespace Veyra.Framework.Core;

/// A plain object of which there is one, made when it is first asked for. Main thread only.
public abstract class LazySingleton<T> where T : LazySingleton<T>, new()
{
    static T? s_instance;

    public static T Instance => s_instance ??= new T();
}
