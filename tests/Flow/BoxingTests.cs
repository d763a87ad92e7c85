/*
 * Checks a fist fight between two games over slow connections, from both sides. The test's game
 * strikes three times while the second process, which runs Other, records what its player suffers;
 * then a line on its standard input swaps the roles. Strike checks how soon the attacker sees each
 * reaction, and Suffer checks the order of the hits and how long each one holds the player.
 * Failures of the second game reach the test through its exit code and output.
 */
using System.Diagnostics;
using Engine.Assets;

namespace FlowTests;

/// <summary>Two real games, each with a connection that delays messages by 60 to 140 ms in each direction.</summary>
public class BoxingTests
{
    /// <summary>
    /// Way is the environment variable with the address for the second game. The text of Begins
    /// isn't checked, as any line starts its turn.
    /// </summary>
    const string Way = "BOXING_AT", Begins = "It is his turn.";

    /// <summary>Seconds after a press until the blow has hit or missed.</summary>
    const double Meets = 0.32;

    /// <summary>Seconds for which a player who is hit can't act.</summary>
    const double Helpless = 0.6;

    /// <summary>Seconds between two frames.</summary>
    const double Frame = 0.02;

    [Fact]
    public void A_blow_is_shown_at_once_and_the_player_who_is_hit_can_soon_move_again()
    {
        using var server = new NearServer();
        using var line = new GoBetween(server.Address);
        using var otherLine = new GoBetween(server.Address);
        using var other = Process.Start(new ProcessStartInfo(Environment.ProcessPath!,
            ["-method", "FlowTests.BoxingTests.Other", "-explicit", "only", "-noColor"])
            { Environment = { [Way] = otherLine.Address }, RedirectStandardInput = true, RedirectStandardOutput = true })!;
        // Reading starts at once, so that a full pipe can't block the other game. The task ends
        // when that process closes its output.
        var said = other.StandardOutput.ReadToEndAsync();
        try
        {
            var game = Enter(line.Address);
            // The delay starts only after Enter, so that logging in and loading aren't slowed down
            // here.
            line.Delay = otherLine.Delay = (60, 140);
            var ring = PlayerManager.Controller!.Transform.Position;
            // Puts the players 1.05 m apart.
            foreach (var (account, side) in new[] { (1ul, 0f), (2ul, 1.05f) })
                server.Meet(account, (_, citizen) => citizen.Session.Push(Veyra.Protocol.SceneCmd.TeleportToPointNtf,
                    citizen.Scene.Teleport(citizen, ring + new Vector3(side, 0.05f, 0))));
            game.Run(5);
            Strike(game);
            other.StandardInput.WriteLine(Begins);
            Suffer(game);
            Assert.True(SpinWait.SpinUntil(() =>
            {
                // This game must go on while the other one finishes, or its player would stop
                // reacting.
                game.Step();
                return other.HasExited;
            }, TimeSpan.FromSeconds(30)), "The other game doesn't end.");
            Assert.True(other.ExitCode == 0, Read(said));
        }
        finally
        {
            // The process must have ended before its output is read, since Read waits for the end
            // of the stream.
            other.Kill();
            Console.WriteLine(Read(said));
        }
    }

    /// <summary>The second game, which runs in a process of its own.</summary>
    [Fact(Explicit = true)]
    public void Other()
    {
        var game = Enter(Environment.GetEnvironmentVariable(Way)!);
        // ReadLine blocks, so it waits on another thread while the game goes on.
        var turn = Task.Run(Console.ReadLine);
        Suffer(game);
        game.RestUntil(() => turn.IsCompleted);
        game.Run(1);
        Strike(game);
        // Gives the last blow time to reach the first game before this process ends.
        game.Run(1);
    }

    static PlayedGame Enter(string address)
    {
        PlatformService.Address = address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build())) { IsInRealTime = true };
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        game.RestUntil(() => PlayerManager.IsPlayerSpawned && PedManager.PedList.Count == 1 && Foe.Alive() != null);
        return game;
    }

    /// <summary>
    /// The only other player. First throws on an empty list, so Enter waits until there is exactly
    /// one.
    /// </summary>
    static PedController Foe => PedManager.PedList.Values.First();

    /// <summary>Strikes three times. The game must show each hit before the server confirms it.</summary>
    static void Strike(PlayedGame game)
    {
        var player = PlayerManager.Controller!;
        var way = Vector3.Normalize((Foe.Transform.Position - player.Transform.Position) with { Y = 0 });
        // Stands exactly 1 m from the opponent and faces him. The height is left out of the
        // direction, so the player isn't tilted.
        player.Motor.SetPositionAndRotation(Foe.Transform.Position - way, Angles.Looking(way, Vector3.UnitY));
        // Index -1 empties the hand, and the next line waits until that has happened.
        NetCmd.ChangeNowHandhold(new Veyra.Protocol.ChangeNowHandholdReq { HandholdCellIndex = -1 });
        game.RestUntil(() => player.HoldComp.Current == null);
        game.Run(0.5);
        // Successive blows cause different reactions, in this order.
        foreach (var reaction in new[] { typeof(PedRigidize1State), typeof(PedRigidize2State), typeof(PedShovedState) })
        {
            player.InputComp.SetIsAttack(true);
            var seen = 0.0;
            for (var passed = 0.0; passed < 0.36; passed += Frame)
            {
                game.Step();
                // The attack is held for one step only, so that each round is a single blow.
                player.InputComp.SetIsAttack(false);
                if (seen == 0 && Foe.FsmComp.CurrentState?.GetType() == reaction)
                    seen = passed + Frame;
            }
            Assert.True(seen > 0,
                $"{reaction.Name} isn't shown: the opponent's state is {Foe.FsmComp.CurrentState}, "
                + $"{Vector3.Distance(Foe.Transform.Position, player.Transform.Position):0.00} m away.");
            // The upper limit is 0.32 + 2 * 0.02 = 0.36 s. The slack of 0.04 s is far less than
            // the 0.12 to 0.28 s that a message takes to the server and back.
            Assert.InRange(seen, 0.08, Meets + 2 * Frame);
        }
    }

    /// <summary>Waits for three hits, which must arrive in their order. The player tries to move as soon as he staggers.</summary>
    static void Suffer(PlayedGame game)
    {
        var player = PlayerManager.Controller!;
        var felt = new List<(Type State, double Seconds)>();
        // Goes on after the third hit until the player can walk again, so that the last duration
        // is complete too. Patience is counted in game time, 40 s being 2000 steps.
        for (var patience = 40.0; felt.Count < 3 || player.FsmComp.CurrentState is not MoveState; patience -= Frame)
        {
            Assert.True(patience > 0, $"The player was hit only by {string.Join(", ", felt)}.");
            game.Step();
            var state = player.FsmComp.CurrentState;
            var isStruck = state is Rigidize1State or Rigidize2State or PlayerShovedState;
            // Pushes forward only while the player staggers. Otherwise he would walk away from the
            // opponent's blows.
            player.InputComp.SetInput(isStruck ? Vector2.UnitY : default);
            // A change of state begins a new entry, and further frames in the same state lengthen
            // it: ten frames give 0.2 s.
            if (isStruck && (felt.Count == 0 || felt[^1].State != state!.GetType()))
                felt.Add((state!.GetType(), Frame));
            else if (isStruck)
                felt[^1] = felt[^1] with { Seconds = felt[^1].Seconds + Frame };
        }
        Assert.Equal([typeof(Rigidize1State), typeof(Rigidize2State), typeof(PlayerShovedState)], felt.Select(static blow => blow.State));
        Assert.All(felt, static blow => Assert.InRange(blow.Seconds, 0, Helpless));
    }

    /// <summary>Returns the output of the other game, which has ended.</summary>
    static string Read(Task<string> said) => said.GetAwaiter().GetResult();
}
