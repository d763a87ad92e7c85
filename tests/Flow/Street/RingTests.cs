using Engine.Input;
using Veyra.Server.World;

namespace FlowTests.Street;

public class RingTests
{
    /// <summary>
    /// After a failure the player can try again anywhere, for a while. In the ring of another mission, the first key belongs to that one.
    /// </summary>
    [Fact]
    public void A_failed_mission_leaves_the_key_to_other_rings() => SharedGame.Play(static (game, server) =>
    {
        const int blueLight = 3, standStill = 9;
        // The server offers the missions shortly after the player has arrived.
        game.RestUntil(static () => MissionManager.entrancePrefab.ContainsKey(blueLight));
        var ring = MissionManager.entrancePrefab[blueLight].Position;
        // Nobody offers this mission by phone; such a mission would begin again in a later test.
        server.Meet(1, static (running, citizen) => running.Features.Get<Missions>().Begin(standStill, citizen));
        game.RestUntil(static () => MissionManager.curMissionCfg != null);
        server.Meet(1, static (running, citizen) => running.Features.Get<Runs>().Of(citizen.Role.Id)!.Fail("#Mission_WentWrong"));
        var beside = ring + new Vector3(2.5f, 0.05f, 0);
        server.Teleport(beside);
        game.RestUntil(() => Vector3.Distance(PlayerManager.PlayerTransform!.Position, beside) < 1 && PlayedGame.IsRead("Try again"));
        PlayerManager.Controller!.Motor.SetPosition(ring + Vector3.UnitY * 0.05f);
        game.RestUntil(static () => PlayedGame.IsRead("What is this?"));
        Assert.True(PlayedGame.IsRead("Try again"));
        game.Click(Key.F);
        game.RestUntil(static () => PlayedGame.IsSeen("btn-startTask"));
    });
}
