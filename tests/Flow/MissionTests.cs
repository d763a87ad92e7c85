/*
 * Plays one mission from its ring in the city to the pay, with a game and a server in one process.
 * Go moves the player on the server and waits until the game shows him there, and Click feeds key
 * events to the game. The test then waits for what the game shows before it takes the next step,
 * because each step needs the result of the one before.
 */
using Engine.Assets;
using Engine.Input;

namespace FlowTests;

public class MissionTests
{
    /// <summary>
    /// Serves both as the key of the entrance ring in the game and as the mission's key in the
    /// server's tables.
    /// </summary>
    const int BlueLight = 3;

    static Vector3 Here => PlayerManager.PlayerTransform!.Position;

    /// By keys and buttons: into the ring, what it is about, begin, take what stands there, bring it away, listen on the way, and be paid.
    [Fact]
    public void He_reads_begins_does_and_is_paid()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(() => PlayedGame.IsPlaying);
        game.RestUntil(static () => MissionManager.entrancePrefab.ContainsKey(BlueLight), static () => "No ring has come.");
        Go(MissionManager.entrancePrefab[BlueLight].Position);
        game.RestUntil(static () => PlayedGame.IsSeen("btn-hint"));
        Click(Key.E);
        game.RestUntil(static () => PlayedGame.IsSeen("btn-startTask"));
        game.Run(0.5);
        game.RestUntil(() => game.Press("btn-startTask"));
        game.RestUntil(static () => PlayedGame.IsRead("Take the medical bag"));
        game.RestUntil(static () => PlayedGame.IsSeen("txtpro-amount"), static () => "There is no clock.");
        // Single throws unless exactly one item lies on the ground, so the mission must have put
        // out its bag and nothing else.
        var bag = server.Finds().Single();
        // The server has the bag before the game does, and Go needs the game's object for its
        // position.
        game.RestUntil(() => NetObjectManager.Query(bag) != null);
        Go(NetObjectManager.Query(bag)!.Transform.Position);
        game.RestUntil(static () => PlayedGame.IsSeen("btn-itemHint"));
        Click(Key.F);
        game.RestUntil(static () => PlayedGame.IsRead("Bring it to the plane at the City Airfield"));
        // Read before the last leg, so that the pay shows as a rise over this amount.
        var money = MoneyManager.GetMoneyInt();
        Go(server.AreaOf(BlueLight, 0));
        game.RestUntil(static () => PlayedGame.IsRead("The pilot waits at the other plane"));
        // The dialogue must be seen to start first. Otherwise the wait for its end would succeed
        // at once, before it had begun.
        game.RestUntil(static () => MissionDialogueManager.IsPlay);
        game.RestUntil(static () => !MissionDialogueManager.IsPlay);
        Go(server.AreaOf(BlueLight, 1));
        game.RestUntil(() => MoneyManager.GetMoneyInt() > money && DataManager.Player!.StatisticsInfo!.RoleExp > 0,
            () => $"He has {MoneyManager.GetMoneyInt()}, as before, at {Here}.");
        game.RestUntil(static () => MissionManager.curMissionCfg == null && !PlayedGame.IsSeen("txtpro-goal"));

        void Go(Vector3 place)
        {
            server.Teleport(place + Vector3.UnitY * 0.05f);
            game.RestUntil(() => Vector3.Distance(Here, place) < 1.5f, () => $"He is at {Here} and not at {place}.");
        }

        void Click(Key key)
        {
            // Game time passes between the two events, so the key is held for 0.1 s and not
            // pressed and let go at the same moment.
            game.Run(0.3);
            Devices.Feed(new InputEvent(InputKind.KeyDown, (int)key));
            game.Run(0.1);
            Devices.Feed(new InputEvent(InputKind.KeyUp, (int)key));
            game.Run(0.1);
        }
    }
}
