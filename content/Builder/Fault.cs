/*
 * Describes one problem in the content; without a positive line, only the path is printed.
 */
namespace Content;

sealed record Fault(string Path, int Line, string Text)
{
    public override string ToString() => Line > 0 ? $"{Path}({Line}): {Text}" : $"{Path}: {Text}";
}
