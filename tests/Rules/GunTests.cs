namespace RulesTests;

public sealed class GunTests
{
    /// <summary>
    /// The first digit of a gun's number is its kind, on which the reload time depends. Attachments raise the reload speed by a percentage.
    /// </summary>
    [Theory]
    [InlineData(10001, 0, 1.5f)]
    [InlineData(20001, 0, 2)]
    [InlineData(30001, 0, 2.5f)]
    [InlineData(40001, 25, 2.24f)]
    [InlineData(50001, -95, 18, "The speed never falls below a tenth.")]
    public void Reload_time_depends_on_the_gun_and_its_attachments(int gun, float fasterByPercent, float seconds, string why = "") =>
        Assert.True(MathF.Abs(GunRules.ReloadTime(gun, fasterByPercent) - seconds) < 1e-4f, why);

    /// <summary>A bullet with a damage of 40 weakens between 20 m and 60 m, down to half.</summary>
    [Theory]
    [InlineData(0, 40)]
    [InlineData(20, 40)]
    [InlineData(40, 30)]
    [InlineData(60, 20)]
    [InlineData(90, 20)]
    public void Bullets_weaken_with_distance(float metres, float damage) =>
        Assert.Equal(damage, GunRules.DamageAt(metres, damage: 40, fullWithin: 20, range: 60, leastShare: 0.5f));
}
