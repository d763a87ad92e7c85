/*
 * Merges the .texts files into one stream for each language and adds the streams as assets once
 * all files are read. Within Make, Read splits a file into rows, Add checks and completes a row,
 * and Write appends to the stream of a language. The streams and the known keys are shared by all
 * files, so a key must be unique across them.
 */
using System.Text;
using Engine.Assets;

namespace Content.Recipes;

/// <summary>
/// Collects the texts of all features by key. The source files have a column for each language; the game gets one file for each language.
/// Every text must exist in all languages, except that a Chinese key is its own text in the first column.
/// </summary>
sealed class TextRecipe(string root) : IRecipe
{
    public IEnumerable<string> Sources => Files(root);

    /// <summary>
    /// Folders that don't exist are skipped. The ordinal order fixes the order of texts in the
    /// output, and which of two equal keys is reported.
    /// </summary>
    public static IEnumerable<string> Files(string root) =>
        new[] { "src/Game", "content/Missions" }.Select(folder => Path.Combine(root, folder)).Where(Directory.Exists)
            .SelectMany(static folder => Directory.EnumerateFiles(folder, "*.texts", SearchOption.AllDirectories))
            .Order(StringComparer.Ordinal);

    public void Make(IOutput output)
    {
        var files = new Dictionary<string, MemoryStream>();
        var keys = new Dictionary<string, string>();
        foreach (var file in Files(root))
            Read(Path.GetRelativePath(Path.Combine(root, "content"), file).Replace('\\', '/'), File.ReadAllText(file));
        foreach (var (language, texts) in files)
            output.Add($"Lang/Lan_{language}.bytes", "text", texts.ToArray());

        void Read(string path, string text)
        {
            string[] languages = [];
            // The first row names the languages after the key column: with two languages, each
            // later row needs three cells. A row with a fault here is left out whole.
            foreach (var (line, cells) in Csv.Read(text))
                if (languages.Length == 0)
                    languages = [.. cells.Skip(1)];
                else if (cells.Count != languages.Length + 1)
                    output.Fault(path, line, $"{cells.Count} cells under {languages.Length + 1} columns");
                else if (!keys.TryAdd(cells[0], path))
                    output.Fault(path, line, $"the key '{cells[0]}' is also in {Path.GetFileName(keys[cells[0]])}");
                else
                    Add(path, line, languages, cells);
        }

        void Add(string path, int line, string[] languages, List<string> cells)
        {
            if (cells[1] == "" && cells[0].Any(static letter => letter is >= '\u3400' and <= '\u9fff'))
                cells[1] = cells[0];
            // Column 0 is the key, so cell i belongs to language i - 1. An empty cell is reported,
            // but the other languages of the row are still written.
            for (var i = 1; i < cells.Count; i++)
                if (cells[i] == "")
                    output.Fault(path, line, $"'{cells[0]}' has no text in {languages[i - 1]}");
                else
                    Write(languages[i - 1], cells[0], cells[i]);
        }

        void Write(string language, params string[] texts)
        {
            if (!files.TryGetValue(language, out var to))
                files[language] = to = new MemoryStream();
            foreach (var text in texts)
            {
                // Each string is its length in four bytes, then its UTF-8 bytes. The length counts
                // bytes, not letters: "é" has 2. Keys and texts alternate.
                var bytes = Encoding.UTF8.GetBytes(text);
                to.Write(BitConverter.GetBytes(bytes.Length));
                to.Write(bytes);
            }
        }
    }
}
