namespace Engine.Interface;

/// A part of a paragraph that stands on one line. First is the place of its first letter in the whole text.
readonly record struct TextLine(ShapedText Text, int Start, int End, int First, bool IsCut)
{
    internal float Width => Text.WidthOf(Start, End);
}
