/*
 * Reads the text line by line and builds the blocks in one pass. Entries go to the last block in
 * the list, so the order of lines decides who owns them. A malformed line ends the read with a
 * FormatException that names file and line.
 */
using System;
using System.Collections.Generic;
using System.IO;

namespace Generators.Schema;

/// <summary>Reads schema files. An unindented line starts a block, indented lines belong to it, and # starts a comment.</summary>
static class SchemaReader
{
    static readonly char[] blanks = { ' ', '\t' };

    public static List<SchemaBlock> Read(TextReader text, string fileName)
    {
        var blocks = new List<SchemaBlock>();
        var number = 0;
        while (text.ReadLine() is { } line)
        {
            // Blank and comment lines count too, so that places match the line numbers of an
            // editor.
            number++;
            var comment = "";
            if (line.IndexOf('#') is var start and >= 0)
            {
                comment = line.Substring(start + 1).Trim();
                line = line.Substring(0, start);
            }
            var words = line.Split(blanks, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;
            var place = $"{fileName}({number})";
            // The word check above ensures that line[0] exists, even after the comment was cut
            // off.
            if (char.IsWhiteSpace(line[0]))
            {
                if (blocks.Count == 0)
                    throw new FormatException($"{place}: an indented line before the first block.");
                blocks[blocks.Count - 1].Entries.Add(new SchemaEntry(words, place, comment));
            }
            else if (words.Length > 1)
                blocks.Add(new SchemaBlock(words, place));
            else
                throw new FormatException($"{place}: a block needs a kind and a name.");
        }
        return blocks;
    }
}
