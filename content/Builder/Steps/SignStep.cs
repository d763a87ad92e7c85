using System.Text;
using Engine.Interface;

namespace Content.Steps;

/// <summary>
/// Cooks the signs of the interface. Their file has a line for each, with its name and its paths; in the game each is an asset of its own.
/// </summary>
sealed class SignStep : IStep
{
    public string[] Endings => ["Signs.txt"];

    public int Version => Check.Version;

    public void Cook(SourceFile file, IOutput output)
    {
        var line = 0;
        foreach (var row in file.Text.Split('\n'))
        {
            line++;
            var words = row.Split(' ', 2, StringSplitOptions.TrimEntries);
            if (words[0].Length == 0)
                continue;
            if (words.Length < 2 || !Signs.IsSound(words[1]))
                output.Fault(file.Path, line, $"the paths of the sign '{words[0]}' can't be read");
            else
                output.Add(Signs.AddressOf(words[0]), "text", Encoding.UTF8.GetBytes(words[1]));
        }
    }
}
