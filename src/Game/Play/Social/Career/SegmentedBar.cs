using Engine.Interface;

namespace Veyra.Play.Social;

/// <summary>Shows one value in several bars that fill one after the other.</summary>
static class SegmentedBar
{
    internal static void Fill(Element group, float progress)
    {
        var filled = Math.Clamp(progress, 0, 1) * group.Children.Count;
        for (var i = 0; i < group.Children.Count; i++)
            (group.Children[i] as MProgressBar)?.SetValue(filled - i);
    }
}
