/*
 * Splits text in one pass and yields rows lazily, so an unclosed quote throws only after the rows
 * before it were handed out.
 */
using System.Text;

namespace Engine.Assets;

/// <summary>Reads comma-separated values. Cells that contain a comma, a quote or a line break are quoted.</summary>
public static class Csv
{
    /// <summary>Returns each row with the number of the line on which it begins.</summary>
    public static IEnumerable<(int Line, List<string> Cells)> Read(string text)
    {
        var cells = new List<string>();
        var cell = new StringBuilder();
        var line = 1;
        var start = 1;
        var quoted = false;
        for (var i = 0; i < text.Length; i++)
        {
            var c = text[i];
            if (c == '\n')
                line++;
            if (quoted)
            {
                // Two quotes inside a quoted cell stand for one, so "a""b" gives a"b.
                if (c != '"')
                    cell.Append(c);
                else if (i + 1 < text.Length && text[i + 1] == '"')
                    cell.Append(text[++i]);
                else
                    quoted = false;
            }
            else if (c == '"')
                quoted = true;
            else if (c == ',')
                EndCell();
            else if (c == '\n')
            {
                EndCell();
                // A blank line gives one empty cell and is skipped; a lone comma gives two and is
                // kept.
                if (cells.Count > 1 || cells[0] != "")
                    yield return (start, cells);
                // Needs a new list, since the caller holds the yielded one.
                cells = [];
                start = line;
            }
            else if (c != '\r')
                cell.Append(c);
        }
        if (quoted)
            throw new DataException(start, "a quote is never closed");
        // Ends a last row without a line break; after a final break, the check drops the empty
        // cell.
        EndCell();
        if (cells.Count > 1 || cells[0] != "")
            yield return (start, cells);

        void EndCell()
        {
            cells.Add(cell.ToString());
            cell.Clear();
        }
    }
}
