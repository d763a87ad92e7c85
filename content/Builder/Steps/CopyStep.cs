using Engine.Assets;

namespace Content.Steps;

/// Files that the game reads as they are.
sealed class CopyStep(string kind, params string[] endings) : IStep
{
    public string[] Endings => endings;

    public int Version => Check.Version;

    public void Cook(SourceFile file, IOutput output)
    {
        if (file.Path.EndsWith(".json"))
            DataNode.Parse(file.Bytes);
        output.Add(file.Address, kind, file.Bytes);
    }
}
