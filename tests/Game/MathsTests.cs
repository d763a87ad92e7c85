/*
 * Checks small helpers for angles, tolerant comparison, clamping, bit search and lookup in a tree
 * of transforms. The cases share no state, and many sit at a border such as a half turn, a nearly
 * zero divisor or a repeated name.
 */
using System.Numerics;
using Engine;
using Veyra.Framework.Extension;
using Veyra.Gameplay.Lib;

namespace GameTests;

public sealed class MathsTests
{
    /// <summary>
    /// From 350 to 10 the short way is 20 upwards, of which 5 are taken: 355, given as -5. A half
    /// turn goes upwards.
    /// </summary>
    [Theory]
    [InlineData(350, 10, 5, -5)]
    [InlineData(0, 3, 5, 3)]
    [InlineData(0, 180, 5, 5)]
    [InlineData(-170, 170, 30, 170)]
    public void A_yaw_takes_the_shorter_way(float current, float target, float most, float expected) =>
        Assert.Equal(expected, current.MoveTowardsYaw(target, most), 1e-4f);

    [Fact]
    public void Numbers_that_nearly_agree_are_equal()
    {
        Assert.True(1f.IsEqual(1.00005f) && !1f.IsLess(1.00005f) && 1f.IsGreaterOrEqual(1.00005f));
        Assert.False(2f.IsLessOrEqual(1) || 1f.IsGreaterOrEqual(2));
        // A value just beyond a bound but within the tolerance is kept. With the bounds crossed,
        // as in 0 and -2, the first one wins.
        Assert.Equal([3, 3.00005f, 0], [5f.ClampBetween(0, 3), 3.00005f.ClampBetween(0, 3), (-1f).ClampBetween(0, -2)]);
        Assert.Equal(2, 7.ClampBetween(2, 1));
        Assert.Equal(new Vector3(0.5f, 1, 0), new Vector3(1, 2, 0).Div(2));
        Assert.Equal(Vector3.Zero, new Vector3(1, 2, 3).Div(0.0000005f));
    }

    /// <summary>
    /// Bits below the start are ignored: 1011 from place 1 gives 3, and 1 from place 1 gives -1. A
    /// start of 64 is a case of its own, because C# shifts a ulong by 64 as if by 0.
    /// </summary>
    [Theory]
    [InlineData(0b1011ul, 1u, 3)]
    [InlineData(1ul, 1u, -1)]
    [InlineData(0ul, 0u, -1)]
    [InlineData(1ul << 63, 0u, 63)]
    [InlineData(ulong.MaxValue, 64u, -1)]
    public void The_highest_bit_is_found_from_a_place_on(ulong bits, uint start, int expected) => Assert.Equal(expected, bits.FirstNonZeroBitFrom(start));

    [Fact]
    public void Objects_are_found_by_name_from_either_end()
    {
        _ = new GameLoop(new ManualClock());
        var root = new SceneObject("X").Transform;
        var first = new SceneObject("B", root).Transform;
        var deep = new SceneObject("X", first).Transform;
        var last = new SceneObject("B", root).Transform;
        // The root is also called X but isn't a match for itself.
        Assert.Same(deep, root.TransformFindFirstChildByName("X"));
        Assert.Same(deep, root.TransformReverseFindFirstChildByName("X"));
        Assert.Same(last, root.TransformReverseFindFirstChildByName("B"));
        var all = new List<Transform>();
        Assert.True(root.TransformFindAllChildByName(all, "B"));
        Assert.Equal([first, last], all);
        // The names come depth first, and here the root is included.
        Assert.Equal(["X", "B", "X", "B"], root.GetAllBindPointName());
    }
}
