/*
 * Plays short scripts of keys and clicks in the real game and saves pictures on the way; a ride
 * fails only if a screen does not appear, an action cannot be sent or the game ends early. Ride
 * accepts the terms, gives the new account a role at the wanted place, enters the city and then
 * takes the steps in order.
 */
namespace EndToEndTests;

/// <summary>
/// Saves pictures of rides in artifacts/rides, for people to look at: EndToEndTests -class EndToEndTests.RideTests -explicit only
/// </summary>
public class RideTests
{
    const int Marigold = 0xFFB224;

    [Theory(Explicit = true)]
    [InlineData("plane", 192.4f, -196f, "- w1 w3 w3 w3+Down1 w4 w+Right3 w4 -4")]
    [InlineData("boat", -180f, -390.6f, "- w1 w3 w+d3 w4 -2")]
    [InlineData("motorbike", -139.8f, -137f, "- w1 w2 w+d1 w2 -2")]
    [InlineData("helicopter", 262.5f, -191.2f, "- -3 w5 w5 Up4 Up4 -2 d2")]
    public void The_vehicle_drives(string name, float x, float z, string steps) => Ride(name, x, z, $"f1 -4 {steps}");

    [Fact(Explicit = true)]
    public void The_players_own_car_is_delivered() => Ride("own car", -172.4f, -222, "o2 @1068,220 -1 Return1 -6 -3");

    void Ride(string name, float x, float z, string steps)
    {
        using var server = new RunningServer();
        using var game = new RunningGame($"--server {server.Address}");
        var screen = game.Screen;
        game.WaitUntil("the terms", () => screen.ColorAt(983, 520) == Marigold);
        screen.Do("mousemove 1057 528 click 1");
        game.WaitUntil("the button of the title", IsTitle);
        screen.Do("mousemove 960 300 click 1");
        game.WaitUntil("the player's account", () => server.GiveRole(x, z));
        game.WaitUntil("the city", () =>
        {
            if (IsTitle())
                screen.Do("click 1");
            return screen.ColorAt(1173, 45) == Marigold;
        });
        game.Let(seconds: 6);
        Keep("before");
        foreach (var step in steps.Split(' '))
        {
            if (step[0] == '@')
            {
                screen.Do($"mousemove {step[1..].Replace(',', ' ')} click 1");
                continue;
            }
            if (step == "-")
                continue;
            // The last character is the time in seconds, the rest are keys held together: w+Right3
            // holds w and Right for 3 s, while -4 leaves no key and only waits 4 s.
            var seconds = step[^1] - '0';
            var keys = step[..^1].Trim('-').Split('+', StringSplitOptions.RemoveEmptyEntries);
            foreach (var key in keys)
                screen.Do($"keydown {key}");
            game.Let(seconds);
            // Taken before the keys are released, so the picture shows the vehicle while it is
            // being steered.
            Keep(step);
            foreach (var key in keys)
                screen.Do($"keyup {key}");
        }
        File.WriteAllLines(Path.Combine(RunningGame.Root, $"artifacts/rides/{name}.log"), game.Log());

        void Keep(string what) => screen.Save(Path.Combine(RunningGame.Root, $"artifacts/rides/{name}-{++pictures:00}-{what}.png"));

        bool IsTitle() => screen.ColorAt(900, 300) == Marigold;
    }

    /// <summary>
    /// Starts at 0 for each case, so the picture before the first step is number 01.
    /// </summary>
    int pictures;
}
