using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using System.Runtime.Versioning;

namespace EndToEndTests;

/// <summary>
/// Plays from the start of the program through the airport and down a street, and returns another day, as a person does. Pictures of each
/// step are saved in artifacts/journey.
/// </summary>
[SupportedOSPlatform("linux")]
public class JourneyTests
{
    const int Marigold = 0xFFB224, QuietButton = 0x2D3B4B;

    /// <summary>The corner where the next street meets the pavement on which new players arrive.</summary>
    static readonly Vector3 corner = new(-176, 0.15f, -155.6f);

    int pictures;

    [Fact]
    public void A_new_player_arrives_walks_and_returns_to_the_same_place_later()
    {
        using var server = new RunningServer();
        server.AddRole("Leo");
        var home = Directory.CreateTempSubdirectory("home").FullName;
        Vector3 left;
        using (var game = new RunningGame($"--server {server.Address}", data: home))
        {
            game.WaitUntil("the terms", () => game.Screen.ColorAt(983, 520) == Marigold);
            Keep(game, "terms");
            game.Screen.Do("mousemove 1057 528 click 1 mousemove 640 650");
            game.WaitUntil("the login", () => IsTitle(game));
            Keep(game, "login");
            game.Screen.Do("mousemove 960 310 click 1 mousemove 640 650");
            EnterCity(game, BecomeSomebody);

            WalkTo(corner, game, server);
            Keep(game, "corner");
            // The menu is the last of the phone's apps.
            game.Screen.Do("key Escape");
            game.Let(seconds: 2);
            game.Screen.Do("key --delay 200 Down Down Down Return");
            game.WaitUntil("the menu", () => game.Screen.ColorAt(510, 433) == QuietButton);
            Keep(game, "menu");
            game.Screen.Do("mousemove 640 433 click 1 mousemove 640 650");
            game.Let(seconds: 2);
            game.Screen.Do("key Return");
            game.WaitUntil("the title again", () => IsTitle(game));
            left = Place(game, "Leaves");
            Assert.True(Vector3.Distance(corner, left) < 5, $"The player should be at {corner} and is at {left}.");
            game.Screen.Do("key Escape");
            game.Let(seconds: 1);
            game.Screen.Do("key Return");
            Assert.Equal(0, game.WaitForExit());
        }
        foreach (var secret in Directory.GetFiles(home, "LoginInfo*", SearchOption.AllDirectories))
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(secret));
        using (var game = new RunningGame($"--server {server.Address}", data: home))
        {
            EnterCity(game);
            Assert.True(Vector3.Distance(left, Place(game, "Enters")) < 0.5f,
                $"The player left at {left} and returned at {Place(game, "Enters")}.");
        }
        Directory.Delete(home, recursive: true);
    }

    /// <summary>Waits for the title and enters the city. Known players are logged in without a click.</summary>
    void EnterCity(RunningGame game, Action<RunningGame>? onTheWay = null)
    {
        game.WaitUntil("the title after the login", () => HasLogged(game, "登录成功") && IsTitle(game));
        Keep(game, "title");
        game.Screen.Do("mousemove 960 310 click 1 mousemove 640 650");
        onTheWay?.Invoke(game);
        game.WaitUntil("the loading screen", () => HasLogged(game, "LoadScene"));
        Keep(game, "loading");
        game.WaitUntil("the view of the city from above", () => HasLogged(game, "Shutdown"));
        Keep(game, "above");
        game.WaitUntil("the city", () => HasLogged(game, "the player sees the new place"));
        Keep(game, "city");
    }

    /// <summary>Creates a role with random looks. The first name is taken, so a second one is tried.</summary>
    void BecomeSomebody(RunningGame game)
    {
        SkipUntil("the choice of a face", HasChoice);
        Keep(game, "face");
        game.Screen.Do("mousemove 1047 626 click 1 mousemove 640 650");
        // The window that asks for the name is lower than the one for the face, as the colour at this point shows. It ignores answers in
        // its first moments.
        game.WaitUntil("the question for the name", () => HasChoice() && (game.Screen.ColorAt(900, 420) & 0xFF) > 0x50);
        game.Let(seconds: 2);
        TypeUntil("the refusal of the name", "Leo", () => HasLogged(game, "命名有误2"));
        Keep(game, "taken");
        TypeUntil("the accepted name", "Robin", () => HasLogged(game, "CreateRoleSuccess"));
        SkipUntil("the choice of clothes", HasChoice);
        Keep(game, "clothes");
        var clicked = new Stopwatch();
        SkipUntil("the way out", () =>
        {
            // Click again after 20 s, because a busy machine may have lost the click.
            if (HasChoice() && (!clicked.IsRunning || clicked.Elapsed.TotalSeconds > 20))
            {
                game.Screen.Do("mousemove 1047 626 click 1 mousemove 640 650");
                clicked.Restart();
            }
            return HasLogged(game, "LoadScene");
        });

        // Keys are lost while a busy machine opens the field or asks the server, so the name is typed again.
        void TypeUntil(string what, string name, Func<bool> isThere)
        {
            var typed = new Stopwatch();
            game.WaitUntil(what, () =>
            {
                if (isThere())
                    return true;
                if (!typed.IsRunning || typed.Elapsed.TotalSeconds > 20)
                {
                    game.Screen.Do($"key ctrl+a type {name}");
                    game.Screen.Do("key Return");
                    typed.Restart();
                }
                return false;
            });
        }

        bool HasChoice() => game.Screen.ColorAt(890, 626) == Marigold;

        void SkipUntil(string what, Func<bool> isThere) => game.WaitUntil(what, () =>
        {
            if (isThere())
                return true;
            if (game.Screen.ColorAt(1135, 667) == Marigold)
                game.Screen.Do("key Return");
            return false;
        });
    }

    /// <summary>Walks to a place. The server's data is a second old, so the player may go too far and must then return.</summary>
    static void WalkTo(Vector3 goal, RunningGame game, RunningServer server)
    {
        var place = default(Vector3);
        do
        {
            Approach(goal, game, server);
            game.WaitUntil("the player at rest", () =>
            {
                var before = place;
                game.Let(seconds: 1.5);
                return (place = server.Whereabouts().Place) == before;
            });
        }
        while (Vector3.Distance(goal, place) > 4);
    }

    /// <summary>Walks towards the goal and keeps it in the middle of the screen.</summary>
    static void Approach(Vector3 goal, RunningGame game, RunningServer server)
    {
        const float pixelsPerDegree = 5;
        var seen = default(Vector3);
        var standsSince = Stopwatch.StartNew();
        game.Screen.Do("keydown w");
        game.WaitUntil("the corner", () =>
        {
            var (place, turn) = server.Whereabouts();
            if (place == seen)
            {
                // An obstacle is in the way, so the player steps aside.
                if (standsSince.Elapsed.TotalSeconds < 2)
                    return false;
                game.Screen.Do("keydown d");
                game.Let(seconds: 0.7);
                game.Screen.Do("keyup d");
                standsSince.Restart();
                return false;
            }
            seen = place;
            standsSince.Restart();
            var way = goal - place;
            var off = MathF.IEEERemainder(MathF.Atan2(way.X, way.Z) * 180 / MathF.PI - turn, 360);
            game.Screen.Do($"mousemove_relative -- {off * pixelsPerDegree:0} 0");
            return way.Length() < 4;
        });
        game.Screen.Do("keyup w");
    }

    /// <summary>Saves a picture after it has settled a little.</summary>
    void Keep(RunningGame game, string name)
    {
        game.Let(seconds: name is "loading" or "above" ? 0.5 : 1.5);
        game.Screen.Save(Path.Combine(RunningGame.Root, $"artifacts/journey/{++pictures}-{name}.png"));
    }

    static bool IsTitle(RunningGame game) => game.Screen.ColorAt(900, 300) == Marigold;

    static bool HasLogged(RunningGame game, string words) => game.Log().Any(line => line.Contains(words));

    static Vector3 Place(RunningGame game, string what)
    {
        var words = game.Log().Last(line => line.Contains($"{what} the scene at"))
            .Split(' ')[^3..].Select(number => float.Parse(number, CultureInfo.InvariantCulture)).ToArray();
        return new Vector3(words);
    }
}
