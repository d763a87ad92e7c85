using Veyra.Play.Hud;
using Xunit;

namespace GameTests;

public class RollingDigitTests
{
    static readonly (double, double)[] plan = [.. Enumerable.Range(0, 12).Select(static i => (i * 0.1, 0.5))];

    /// <summary>
    /// The digits roll from one sum to another. <paramref name="steps"/> are the steps by which each digit turns, beginning with the last
    /// digit.
    /// </summary>
    [Theory]
    [InlineData(999, 1000, new[] { 1, 1, 1, 1 })]
    [InlineData(95, 105, new[] { 10, 1, 1, 0 })]
    [InlineData(1000, 999, new[] { -1, -1, -1, -1 })]
    [InlineData(7, 7, new[] { 0, 0, 0, 0 })]
    [InlineData(500, 0, new[] { -10, -10, -5, 0 })]
    [InlineData(3_000_000_001, 3_000_000_005, new[] { 4, 0, 0, 0 })]
    public void Rolling_digits_end_at_the_new_sum(long from, long to, int[] steps)
    {
        var wheels = RollingDigit.Between(from, to, plan);
        Assert.Equal(steps, wheels.Take(4).Select(static wheel => wheel.Steps));
        Assert.Equal(from, Read(0));
        Assert.Equal(to, Read(10));

        long Read(double seconds) => wheels.Reverse().Aggregate(0L, (sum, wheel) => sum * 10 + (int)Math.Round(wheel.At(seconds)) % 10);
    }
}
