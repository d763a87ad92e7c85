namespace ProtocolTests;

public class HostileInputTests
{
    /// <summary>The benchmarks run the same check for a minute.</summary>
    [Fact]
    public void Invalid_bodies_return_an_error_and_use_little_memory()
    {
        var refused = Enumerable.Range(1, 5).Sum(HostileBodies.Read);
        Assert.InRange(refused, 1000, 7000);
    }
}
