using System.Text;
using Content.Tables;

namespace Content.Steps;

/// The texts of the game by key, a column for each language. In an empty cell stands what stands before it, so that a
/// Chinese text can be its own key. Who chose no language reads the first with the last beside it, or below it after a
/// sentence. Where a document gives each a line of its own, the lines have the keys …/1 and …/2; with one language chosen
/// the second is empty.
sealed class LanguageStep : IStep
{
    public string[] Endings => ["Lang/Texts.csv"];

    public int Version => 3;

    public void Cook(SourceFile file, IOutput output)
    {
        string[] languages = [];
        var files = new Dictionary<string, MemoryStream>();
        var keys = new HashSet<string>();
        foreach (var (line, cells) in Csv.Read(file.Text))
        {
            if (languages.Length == 0)
                languages = [.. cells.Skip(1)];
            else if (cells.Count != languages.Length + 1)
                output.Fault(file.Path, line, $"{cells.Count} cells under {languages.Length + 1} columns");
            else if (!keys.Add(cells[0]))
                output.Fault(file.Path, line, $"the key '{cells[0]}' stands there twice");
            else
                Add(cells);
        }
        foreach (var (language, texts) in files)
            output.Add($"Lang/Lan_{language}.bytes", "text", texts.ToArray());

        void Add(List<string> cells)
        {
            for (var i = 1; i < cells.Count; i++)
            {
                if (cells[i] == "")
                    cells[i] = cells[i - 1];
                WriteLines(languages[i - 1], cells[0], cells[i], cells[i], " ");
            }
            var (first, last) = (cells[1], cells[^1]);
            WriteLines($"{languages[0]}_{languages[^1]}", cells[0], first == last ? first : IsSentence(first) ? $"{first}\n{last}" : $"{first} {last}", first, last);
        }

        static bool IsSentence(string text) => text.Contains('\n') || "。！？".Contains(text[^1]);

        void WriteLines(string language, string key, string text, string first, string second) =>
            Write(language, key, text, $"{key}/1", first, $"{key}/2", second);

        void Write(string language, params string[] texts)
        {
            if (!files.TryGetValue(language, out var to))
                files[language] = to = new MemoryStream();
            foreach (var text in texts)
            {
                var bytes = Encoding.UTF8.GetBytes(text);
                to.Write(BitConverter.GetBytes(bytes.Length));
                to.Write(bytes);
            }
        }
    }
}
