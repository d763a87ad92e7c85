/*
 * Plays one session in which falls from three heights cost the player none, part and all of his
 * health, and then checks where and how he comes back to life. StrikeSomebody first makes a
 * pedestrian flee. The steps share one running game, and nothing here resets health between the
 * falls, so their order matters.
 */
using CitySim.Crowd;
using Engine.Entities;
using Engine.Input;
using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace FlowTests.Street;

public class FallTests
{
    static Vector3 Place => PlayerManager.PlayerTransform!.Position;

    static double Health => DataManager.Player!.GASData!.Attributes[GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT].CurrentValue;

    [Fact]
    public void A_player_who_dies_in_a_fall_respawns_at_a_hospital() => SharedGame.Play((game, server) =>
    {
        game.Run(seconds: 3);
        StrikeSomebody(game);
        Fall(8);
        Assert.Equal(100, Health);
        Fall(10.02f);
        Assert.Equal(60, Health);
        // Turns the camera away from the player's heading, so that the later comparison of the two
        // angles can't pass merely because neither has changed.
        Devices.Feed(new InputEvent(InputKind.PointerMove) { Amount = new System.Numerics.Vector2(400, 0) });
        Fall(11.3f);
        Assert.Equal(0, Health);
        game.RestUntil(() => PlayerManager.Controller!.FsmComp.CurrentState is DeadState);

        game.RestUntil(() => Health == 100 && PlayerManager.Controller!.FsmComp.CurrentState is MoveState);
        game.RestUntil(() => ConfigLoader.RespawnPointsMap.Values.Any(static point => Vector3.Distance(point.position, Place) < 1));
        game.Run(seconds: 3);
        // The player looked elsewhere when he fell. Now the camera must be behind him.
        Assert.Equal(PlayerManager.PlayerTransform!.WorldAngles.Y, Veyra.World.Cameras.TPSCameraController.Instance.Yaw, 1f);
        // Walking more than 3 units from the waking place shows that input reaches the player
        // again.
        var awake = Place;
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
        game.RestUntil(() => Vector3.Distance(awake, Place) > 3);

        void Fall(float height)
        {
            // The height is added to the current position, so each fall starts above the place
            // where the last one ended. The three seconds cover the landing before Health is read.
            PlayerManager.Controller!.SetPosition(Place + Vector3.UnitY * height);
            game.Run(seconds: 3);
        }
    });

    /// <summary>A passer-by who is struck runs away, and the police don't come.</summary>
    static void StrikeSomebody(PlayedGame game)
    {
        var streets = DefaultWorldUtils.DefaultWorld!;
        var people = streets.System<PedestrianCustomPathService>();
        var person = people.Nearest(Place, 200);
        // The person may sit on a bench, out of the player's reach.
        people.ChangeIdleState(person, isIdle: true);
        NetCmd.ChangeNowHandhold(new ChangeNowHandholdReq { HandholdCellIndex = -1 });
        game.RestUntil(static () => PlayerManager.Controller!.HoldComp.Current == null);
        // Puts the person back within reach in each frame. The attack is pressed in frames 0, 20,
        // 40 and so on and released between them, so that each is a new press.
        for (var frame = 0; frame < 200 && StateOf(person) is not (ActionState.ScaryRunning or ActionState.Fallen); frame++)
        {
            streets.Write<LocalTransform>(person).Position = Place + PlayerManager.PlayerTransform!.Forward * 0.8f;
            PlayerManager.Controller!.InputComp.SetIsAttack(frame % 20 == 0);
            game.Step();
        }
        PlayerManager.Controller!.InputComp.SetIsAttack(false);
        game.Run(seconds: 2);
        // A fallen person ends the loop too, but must be up and running two seconds later.
        Assert.Equal((ActionState.ScaryRunning, false), (StateOf(person), streets.System<CitySim.Police.ChaserController>().IsChasing));

        ActionState StateOf(Entity person) => streets.Read<StateComponent>(person).ActionState;
    }
}
