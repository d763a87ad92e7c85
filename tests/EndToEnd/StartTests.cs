/*
 * Tests the start and the end of the real game: a whole visit to the city, an exit during loading,
 * and starts that must fail with a reason. The visit is steered by pixels, and the shared view
 * holds the last picture at rest, against which the next movement is measured. Rest must therefore
 * run before each movement that is to be noticed.
 */
namespace EndToEndTests;

public class StartTests
{
    const int Marigold = 0xFFB224, QuietButton = 0x2D3B4B;

    [Fact]
    public void A_player_logs_in_looks_around_walks_and_leaves()
    {
        using var server = new RunningServer();
        using var game = new RunningGame($"--server {server.Address}");
        var screen = game.Screen;
        var view = Array.Empty<int>();
        // HasName looks at the pixels at both ends of the game's name.
        game.WaitUntil("a window", () => screen.CountColors() > 1);
        game.Let(seconds: 0.1);
        Assert.True(HasName());
        game.WaitUntil("the terms", () => screen.ColorAt(983, 520) == Marigold);
        Assert.True(HasName());
        screen.Do("mousemove 1057 528 click 1");
        game.WaitUntil("the button of the title", IsTitle);
        screen.Do("mousemove 960 300 click 1");
        // Fails to add a role until the login has made an account, so it is tried again until a
        // row is written.
        game.WaitUntil("the player's account", server.GiveRole);
        game.WaitUntil("the city", () =>
        {
            // The pointer still rests on the title's button, so a click without a move is enough.
            if (IsTitle())
                screen.Do("click 1");
            return screen.ColorAt(1173, 45) == Marigold;
        });
        Rest();
        screen.Do("mousemove_relative 300 0");
        // The grid has 80 * 45 = 3600 points, so more than 900 must change clearly.
        game.WaitUntil("another view", () => screen.ChangeSince(view) > 0.25f);
        Rest();
        screen.Do("keydown w");
        game.WaitUntil("another place", () => screen.ChangeSince(view) > 0.25f);
        screen.Do("keyup w key Escape");
        game.Let(seconds: 2);
        // The menu is the last of the phone's apps.
        screen.Do("key --delay 200 Down Down Down Return");
        game.WaitUntil("the menu", () => screen.ColorAt(510, 433) == QuietButton);
        screen.Do("mousemove 640 433 click 1");
        game.Let(seconds: 2);
        screen.Do("key Return");
        game.WaitUntil("the title again", IsTitle);
        screen.Do("key Escape");
        game.Let(seconds: 1);
        screen.Do("key Return");
        Assert.Equal(0, game.WaitForExit());
        Assert.DoesNotContain(game.Log(), line => line.StartsWith('E'));

        bool HasName() => screen.ColorAt(186, 310) == 0xFFFFFF && screen.ColorAt(468, 348) == 0xFFFFFF;

        bool IsTitle() => screen.ColorAt(900, 300) == Marigold;

        // Compares the screen with the look from the round before and ends when fewer than 5% of
        // the points differ. The first round of the test has no earlier look and cannot end the
        // wait.
        void Rest() => game.WaitUntil("a picture at rest", () =>
        {
            var last = view;
            view = screen.Look();
            return last.Length > 0 && screen.ChangeSince(last) < 0.05f;
        });
    }

    [Fact]
    public void The_game_can_be_closed_while_it_loads()
    {
        using var game = new RunningGame();
        // The search waits until the window is visible, so Escape arrives as soon as there is a
        // window to take it.
        game.Screen.Do("search --sync --onlyvisible --name Veyra windowfocus key Escape");
        Assert.Equal(0, game.WaitForExit());
    }

    [Theory]
    [InlineData("--player ../../etc", "", "The options are --player NAME")]
    [InlineData("", "MESA_GL_VERSION_OVERRIDE=3.3", "offers no OpenGL 4.5")]
    [InlineData("", "SDL_VIDEO_DRIVER=none", "No display can be opened")]
    public void Reasons_why_the_game_cannot_start_are_reported(string options, string environment, string words)
    {
        using var game = new RunningGame(options, environment);
        // Waiting for the exit comes first, because the messages are complete only then. The
        // environment of a case is applied after the defaults, so its video driver replaces x11.
        Assert.Equal(1, game.WaitForExit());
        Assert.Contains(words, game.Errors);
    }
}
