using Veyra.Config;
using Veyra.Rules.Vehicles;

namespace RulesTests;

public sealed class CrashTests
{
    /// <summary>A person has a health of 100. The speeds are in kilometres per hour.</summary>
    [Theory]
    [InlineData(19, 0)]
    [InlineData(20, 20)]
    [InlineData(50, 65)]
    [InlineData(90, double.MaxValue)]
    public void A_vehicle_hurts_a_pedestrian_from_the_least_speed_on(float speed, double harm)
    {
        var row = new CrashEvent { minDamageSpeed = 20, damagePerKmh = 1.5f, deathSpeed = 90 };
        Assert.Equal(harm, CrashRules.HarmOfHit(row, speed));
    }
}
