using System.Reflection;
using Engine.Assets;

namespace Content;

/// Reads data files as the game will, so that their faults show while the content is made.
sealed class Check(string path, IOutput output) : IDataContext
{
    /// Before the first file is read, since only classes of loaded parts are found.
    static Check()
    {
        Assembly[] program = [typeof(Template).Assembly, .. GameProgram.Parts];
        Version = program.Aggregate(0, (version, part) => version * 31 + part.ManifestModule.ModuleVersionId.GetHashCode());
    }

    /// Another program may have other classes and fields.
    public static int Version { get; }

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
