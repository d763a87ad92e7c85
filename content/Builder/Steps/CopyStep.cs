/*
 * Adds each file with one of the given endings to the output, byte for byte, under the given kind.
 */
using Engine.Assets;

namespace Content.Steps;

/// <summary>Copies files that the game reads unchanged.</summary>
sealed class CopyStep(string kind, params string[] endings) : IStep
{
    public string[] Endings => endings;

    public int Version => Check.Version;

    public void Cook(SourceFile file, IOutput output)
    {
        // Parsing only tests the JSON; its result is dropped.
        if (file.Path.EndsWith(".json"))
            DataNode.Parse(file.Bytes);
        output.Add(file.Address, kind, file.Bytes);
    }
}
