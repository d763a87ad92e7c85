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
    public void The_mouse_turns_the_view_and_a_key_walks_on()
    {
        using var game = new RunningGame();
        var (screen, view) = (game.Screen, Array.Empty<int>());
        game.WaitUntil("a picture with many colours", () => screen.CountColors() > 200);
        Rest();
        screen.Do("mousemove_relative 300 0");
        game.WaitUntil("another view", () => screen.ChangeSince(view) > 0.25f);
        Rest();
        screen.Do("keydown w");
        game.WaitUntil("another place", () => screen.ChangeSince(view) > 0.25f);

        void Rest() => game.WaitUntil("a picture at rest", () =>
        {
            var last = view;
            view = screen.Look();
            return last.Length > 0 && screen.ChangeSince(last) < 0.05f;
        });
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
