using Engine.Assets;

namespace Content.Steps;

/// Reads a data file as the game will, and keeps what it says for the builder.
sealed class FileCheck(SourceFile file, IOutput output) : IDataContext
{
    public Func<object?> Need(string address, Type type, int line)
    {
        output.Need(address, file.Path, line);
        return static () => null;
    }

    public void Report(int line, string fault) => output.Fault(file.Path, line, fault);
}
