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
    public void It_can_be_left_in_the_middle_of_loading()
    {
        using var game = new RunningGame();
        game.Screen.Do("search --sync --onlyvisible --name Veyra windowfocus key Escape");
        Assert.Equal(0, game.WaitForExit());
    }

    [Theory]
    [InlineData("--player ../../etc", "", "There are --player NAME")]
    [InlineData("", "MESA_GL_VERSION_OVERRIDE=3.3", "offers no OpenGL 4.5")]
    [InlineData("", "SDL_VIDEO_DRIVER=none", "No display can be opened")]
    public void What_keeps_it_from_starting_is_told(string options, string environment, string words)
    {
        using var game = new RunningGame(options, environment);
        Assert.Equal(1, game.WaitForExit());
        Assert.Contains(words, game.Errors);
    }
}
