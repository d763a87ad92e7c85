namespace Engine.Assets;

/// <summary>
/// Connects the reader of data files with its caller: the game, which loads assets, or the content builder, which checks them.
/// </summary>
public interface IDataContext
{
    /// <summary>
    /// Loads another asset and keeps it as long as this one. The returned function gives the asset once both are loaded, or a placeholder
    /// if it failed.
    /// </summary>
    Func<object?> Need(string address, Type type, int line = 0);

    /// <summary>Reports an error that leaves the rest of the file usable.</summary>
    void Report(int line, string fault);
}
