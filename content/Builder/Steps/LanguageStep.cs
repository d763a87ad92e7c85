using System.Text;
using Content.Tables;

namespace Content.Steps;

/// The texts of the game by key, a column for each language. An empty cell takes the text before it.
sealed class LanguageStep : IStep
{
    public string[] Endings => ["Lang/Texts.csv"];

    public int Version => 1;

    public void Cook(SourceFile file, IOutput output)
    {
        string[]? languages = null;
        var files = new List<MemoryStream>();
        var keys = new HashSet<string>();
        foreach (var (line, cells) in Csv.Read(file.Text))
        {
            if (languages == null)
            {
                languages = [.. cells.Skip(1)];
                files.AddRange(languages.Select(_ => new MemoryStream()));
                continue;
            }
            if (cells.Count != languages.Length + 1 || !keys.Add(cells[0]))
            {
                output.Fault(file.Path, line, cells.Count != languages.Length + 1 ? $"{cells.Count} cells under {languages.Length + 1} columns" : $"the key '{cells[0]}' stands there twice");
                continue;
            }
            var text = "";
            for (var i = 0; i < files.Count; i++)
            {
                text = cells[i + 1] != "" ? cells[i + 1] : text;
                Write(files[i], cells[0]);
                Write(files[i], text);
            }
        }
        for (var i = 0; i < files.Count; i++)
            output.Add($"Lang/Lan_{languages![i]}.bytes", "text", files[i].ToArray());
    }

    static void Write(MemoryStream to, string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        to.Write(BitConverter.GetBytes(bytes.Length));
        to.Write(bytes);
    }
}
