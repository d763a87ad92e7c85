/*
 * Conversions, comparisons with a tolerance, clamping and stepping for single numbers. The
 * comparisons all rest on IsEqual, so at one tolerance exactly one of IsLess, IsEqual and
 * IsGreater holds for finite numbers. ClampBetween for floats uses them too and so inherits the
 * tolerance.
 */
using Engine;

namespace Veyra.Gameplay.Lib;

/// Numbers that count as equal when they are nearly so.
public static class FloatExtension
{
    public static float ToFloat(this int a) => a;

    /// <summary>
    /// Cuts towards zero: -1.5 gives -1, where FloorToInt gives -2.
    /// </summary>
    public static int ToInt(this float a) => (int)a;

    public static int FloorToInt(this float a) => (int)MathF.Floor(a);

    public static bool IsEqual(this float a, float b, float eps = EPS.NORMAL) => Math.Abs(a - b) <= eps;

    public static bool IsLess(this float a, float b, float eps = EPS.NORMAL) => a < b && !IsEqual(a, b, eps);

    public static bool IsGreater(this float a, float b, float eps = EPS.NORMAL) => a > b && !IsEqual(a, b, eps);

    /// <summary>
    /// The negated comparison keeps two equal infinities true, though their difference is NaN and
    /// IsEqual denies them. It also makes NaN count as true.
    /// </summary>
    public static bool IsLessOrEqual(this float a, float b, float eps = EPS.NORMAL) => !(a > b) || IsEqual(a, b, eps);

    public static bool IsGreaterOrEqual(this float a, float b, float eps = EPS.NORMAL) => !(a < b) || IsEqual(a, b, eps);

    /// 1 for 0.
    public static float Sign(this int a) => a < 0 ? -1 : 1;

    public static float Sign(this float a) => a >= 0 ? 1 : -1;

    public static bool IsZero(this float a) => Math.Abs(a) <= EPS.NORMAL;

    public static float ClampToAboveZero(this float a) => a <= 0 ? 0 : a;

    /// An upper bound below the lower one counts as that.
    public static float ClampBetween(this float val, float a, float b)
    {
        // A value outside by no more than the tolerance is left alone: 1.00005 between 0 and 1
        // stays 1.00005.
        var raised = IsLess(val, a) ? a : val;
        var upper = IsLess(b, a) ? a : b;
        return IsGreater(raised, upper) ? upper : raised;
    }

    /// <summary>
    /// With the bounds 3 and 1 the upper one becomes 3, so 5 gives 3.
    /// </summary>
    public static int ClampBetween(this int val, int a, int b) => Math.Min(Math.Max(val, a), Math.Max(a, b));

    public static float MoveTowards(this float from, float to, float maxDistance) =>
        from < to ? Math.Min(from + maxDistance, to) : from > to ? Math.Max(from - maxDistance, to) : from;

    /// The shorter way round, in degrees.
    public static float MoveTowardsYaw(this float current, float target, float maxDelta)
    {
        // One turn at most is taken off or added, so the start should lie within -540 to 540. The
        // result isn't folded back: from 170 towards -170 by 15 gives 185, which the next call
        // reads as -175.
        current += current > 180 ? -360 : current < -180 ? 360 : 0;
        var turn = Angles.Difference(current, target);
        var most = Math.Abs(maxDelta);
        return Math.Abs(turn) < most ? target : current + (turn >= 0 ? most : -most);
    }

    /// 0 where the divisor is none.
    public static float Div(this float a, float b, bool LogError = false)
    {
        // Tiny divisors count as none too, and so does NaN, since the comparison fails for it.
        if (Math.Abs(b) > EPS.STRONG)
            return a / b;
        if (LogError)
            Log.Error("除数为0！请检查逻辑");
        return 0;
    }
}
