using System.Reflection;
using Engine.Assets;
using Veyra.Base.Authored;

namespace Content;

/// <summary>Reads data files in the same way as the game, so that their faults are found while the content is built.</summary>
sealed class Check(string path, IOutput output) : IDataContext
{
    /// <summary>Loads all parts of the game before the first file is read, because the reader only finds classes of loaded parts.</summary>
    static Check()
    {
        Assembly[] program = [typeof(Template).Assembly, .. GameProgram.Parts];
        Version = program.Aggregate(0, (version, part) => version * 31 + part.ManifestModule.ModuleVersionId.GetHashCode());
    }

    /// <summary>Version of the game's code. Another version may have other classes and fields.</summary>
    public static int Version { get; }

    public void Read(string kind, ReadOnlySpan<byte> bytes)
    {
        if (kind == "template")
            Template.Read(path, bytes, this);
        else if (kind == "data")
            ReadData(bytes);
        else if (kind == MaterialFile.Kind)
            MaterialFile.Read(bytes, this, out _);
    }

    void ReadData(ReadOnlySpan<byte> bytes)
    {
        if (DataAsset.Read(bytes, this, out var fill) is not SOCfgFlagAssets table)
            return;
        fill();
        if (table.HasDuplicateFlags())
            output.Fault(path, 0, $"a flag can have only one asset. {table.GetDuplicateFlagsMessage()}");
    }

    public Func<object?> Need(string address, Type type, int line)
    {
        output.Need(address, path, line);
        return static () => null;
    }

    public void Report(int line, string fault) => output.Fault(path, line, fault);
}
