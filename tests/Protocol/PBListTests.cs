/*
 * Checks that PBList separates its valid elements, Count, from the stored ones, RealCount, which
 * Clear leaves in place.
 */
using Veyra.Protocol;

namespace ProtocolTests;

public class PBListTests
{
    [Fact]
    public void Cleared_elements_are_kept_for_reuse_but_not_accessible()
    {
        var list = new PBList<IVector3>();
        var first = list.ApplyOneData();
        list.ApplyOneData();
        list.Clear();
        Assert.Equal((0, 2), (list.Count, list.RealCount));
        Assert.Same(first, list.ApplyOneData());
        Assert.Throws<ArgumentOutOfRangeException>(() => list[1]);
        // One element is valid and two are stored, so asking for five more stops at two.
        list.AddValidCount(5);
        Assert.Equal(2, list.Count);
    }

    [Fact]
    public void Insert_and_remove_only_move_valid_elements()
    {
        PBList<float> list = new() { 3, 1, float.NaN, 9 };
        list.RemoveAt(3);
        list.Clear();
        // Makes the stored 3 and 1 valid again; the NaN behind them stays out.
        list.AddValidCount(2);
        list.Insert(0, 5);
        Assert.Equal([5, 3, 1], list);
        list.Insert(3, float.NaN);
        Assert.Equal((3, 4, 4), (list.IndexOf(float.NaN), list.Count, list.RealCount));
        list.Sort((a, b) => b.CompareTo(a));
        Assert.Equal([5, 3, 1, float.NaN], list);
        Assert.True(list.Remove(3));
        // Three elements are left, so 3 is the last index at which Insert works.
        Assert.Throws<ArgumentOutOfRangeException>(() => list.Insert(4, 0));
    }
}
