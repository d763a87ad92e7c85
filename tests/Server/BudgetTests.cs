using Veyra.Server;

namespace ServerTests;

public sealed class BudgetTests
{
    /// <summary>
    /// The server limits how much each visitor may do in a while. If it forgot a used budget too early, the visitor would get a full one
    /// again; if it never forgot any, they would fill the memory.
    /// </summary>
    [Fact]
    public void Only_budgets_that_are_available_again_are_forgotten()
    {
        var clock = new TurningClock(DateTimeOffset.UnixEpoch);
        var budgets = new Budgets<int>(clock, perSecond: 1, seconds: 100);
        Assert.True(budgets.Spend(-1, 100));
        for (var visitor = 0; visitor < 100_000; visitor++)
        {
            Assert.True(budgets.Spend(visitor, 1));
            if (visitor % 5000 == 0)
                clock.Turn(TimeSpan.FromSeconds(2));
        }
        Assert.InRange(budgets.Count, 1, 20_000);
        Assert.False(budgets.Spend(-1, 41));
        Assert.True(budgets.Spend(-1, 39));
    }
}
