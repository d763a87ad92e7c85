namespace EndToEndTests;

public class StartTests
{
    [Fact]
    public void The_city_is_shown_and_a_key_ends_the_game()
    {
        using var game = new RunningGame();
        game.WaitUntil("a picture with many colours", () => game.Screen.CountColors() > 200);
        game.Screen.Do("key Escape");
        Assert.Equal(0, game.WaitForExit());
        Assert.DoesNotContain(game.Log(), line => line.StartsWith('E'));
    }

    [Fact]
    public void Wrong_options_are_told_and_end_it()
    {
        using var game = new RunningGame("--player", "../../etc");
        Assert.Equal(1, game.WaitForExit());
    }
}
