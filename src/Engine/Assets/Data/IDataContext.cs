namespace Engine.Assets;

/// What the reader of a data file asks of its surroundings: the game, which loads, or the builder, which checks.
public interface IDataContext
{
    /// Loads another asset along with this one and keeps it for as long. The function gives it once both are there;
    /// a placeholder when it failed.
    Func<object?> Need(string address, Type type, int line = 0);

    /// For faults that leave the rest of the file usable.
    void Report(int line, string fault);
}
