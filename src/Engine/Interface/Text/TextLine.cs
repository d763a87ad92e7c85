namespace Engine.Interface;

/// <summary>
/// A line of text, as part of a paragraph. <paramref name="First"/> is the position of its first character in the whole text.
/// </summary>
readonly record struct TextLine(ShapedText Text, int Start, int End, int First, bool IsCut)
{
    internal float Width => Text.WidthOf(Start, End);
}
