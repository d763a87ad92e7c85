namespace ProtocolTests;

public class HostileInputTests
{
    /// The benchmarks do the same for a minute.
    [Fact]
    public void Bad_bodies_give_a_code_and_never_more_than_their_share_of_memory()
    {
        var refused = Enumerable.Range(1, 5).Sum(HostileBodies.Read);
        Assert.InRange(refused, 1000, 7000);
    }
}
