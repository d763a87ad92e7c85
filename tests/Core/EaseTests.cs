/*
 * Compares the easing curves with values at chosen points and at both ends. The table gives the
 * point as a share of the duration; the test doubles it and passes a duration of 2, so a curve
 * that forgot to divide by the duration would fail. The undeclared type 99 gives 0.75 at the half,
 * the same as QuadOut.
 */
namespace CoreTests;

public class EaseTests
{
    /// <summary>Every curve begins at 0 and ends at 1. The values in between were calculated by hand.</summary>
    [Theory]
    [InlineData(EaseType.Linear, 0.25f, 0.25f)]
    [InlineData(EaseType.SineInOut, 0.5f, 0.5f)]
    [InlineData(EaseType.QuadIn, 0.5f, 0.25f)]
    [InlineData(EaseType.QuadOut, 0.5f, 0.75f)]
    [InlineData(EaseType.QuadInOut, 0.75f, 0.875f)]
    [InlineData(EaseType.CubicOut, 0.5f, 0.875f)]
    [InlineData(EaseType.QuartInOut, 0.25f, 0.03125f)]
    [InlineData(EaseType.QuintOut, 0.5f, 0.96875f)]
    [InlineData(EaseType.ExpoIn, 0.5f, 0.03125f)]
    [InlineData(EaseType.CircOut, 0.4f, 0.8f)]
    [InlineData(EaseType.BackIn, 0.5f, -0.0876975f)]
    [InlineData(EaseType.BackOut, 0.5f, 1.0876975f)]
    [InlineData(EaseType.BounceOut, 0.5f, 0.765625f)]
    [InlineData(EaseType.BounceInOut, 0.25f, 0.1171875f)]
    [InlineData((EaseType)99, 0.5f, 0.75f)]
    public void Curves_have_the_expected_values(EaseType ease, float at, float expected) =>
        Assert.Equal(expected, EaseEvaluate.Evaluate(ease, at * 2, 2), 4);

    [Fact]
    public void Every_curve_begins_at_0_and_ends_at_1()
    {
        // Going through the enumeration includes new curves without a change here.
        foreach (var ease in Enum.GetValues<EaseType>())
        {
            Assert.Equal(0, EaseEvaluate.Evaluate(ease, 0, 3), 3);
            Assert.Equal(1, EaseEvaluate.Evaluate(ease, 3, 3), 3);
            // A duration of 0 counts as finished, where a plain division would be 0 / 0.
            Assert.Equal(1, EaseEvaluate.Evaluate(ease, 0, 0), 3);
        }
    }
}
