using System.Reflection;
using Engine;
using Engine.Assets;

namespace Content;

/// Reads data files as the game will, so that their faults show while the content is made.
sealed class Check(string path, IOutput output) : IDataContext
{
    static readonly Assembly[] program = [typeof(Template).Assembly, Assembly.Load("Game")];

    /// Another program may have other classes and fields.
    public static int Version { get; } = program.Aggregate(0, (version, part) => version * 31 + part.ManifestModule.ModuleVersionId.GetHashCode());

    public void Read(string kind, ReadOnlySpan<byte> bytes)
    {
        if (kind == "template")
            Template.Read(path, bytes, this);
        else if (kind == "data")
            DataAsset.Read(bytes, this, out _);
        else if (kind == MaterialFile.Kind)
            MaterialFile.Read(bytes, this, out _);
    }

    public Func<object?> Need(string address, Type type, int line)
    {
        output.Need(address, path, line);
        return static () => null;
    }

    public void Report(int line, string fault) => output.Fault(path, line, fault);
}
