namespace RulesTests;

public sealed class LimitTests
{
    /// <summary>Sixty things of 0.3 kg weigh a little more than 18 kg when they are added one by one.</summary>
    [Fact]
    public void A_load_of_exactly_the_limit_can_be_carried()
    {
        var weight = Enumerable.Repeat(0.3, 60).Sum();
        Assert.NotEqual(18, weight);
        Assert.False(LootRunRules.IsTooHeavy(weight, 18));
        Assert.True(LootRunRules.IsTooHeavy(18.1, 18));
    }

    /// <summary>The home has three places to display finds: 0 is small, 1 is medium, and 2 is large.</summary>
    [Theory]
    [InlineData(1.9, "012")]
    [InlineData(2, "12")]
    [InlineData(4, "2")]
    public void Heavy_items_need_large_places(double weight, string places)
    {
        var house = new House { placeTreasureNum = new() { x = 1, y = 1, z = 1 } };
        var fitting = Enumerable.Range(0, FindPlaces.CountIn(house)).Where(place => FindPlaces.Fits(weight, house, place));
        Assert.Equal(places, string.Concat(fitting));
    }

    [Theory]
    [InlineData(DayOfWeek.Monday, true)]
    [InlineData(DayOfWeek.Tuesday, false)]
    [InlineData(DayOfWeek.Sunday, true)]
    public void A_week_of_dancers_begins_on_Monday(DayOfWeek day, bool works) =>
        Assert.Equal(works, ClubRules.Works(new Dancer { workDay = [1, 7] }, day));
}
