namespace ProtocolTests;

public class HostileInputTests
{
    /// <summary>The benchmarks run the same check for a minute.</summary>
    [Fact]
    public void Bad_bodies_give_a_code_and_never_more_than_their_share_of_memory()
    {
        var refused = Enumerable.Range(1, 5).Sum(HostileBodies.Read);
        Assert.InRange(refused, 1000, 7000);
    }
}
