using Engine.Physics;
using Veyra.World.Interaction;

namespace FlowTests.Street;

public class AreaTests
{
    /// <summary>
    /// The player goes to another scene from the counter of a shop. The counter stays, as those of the city do before a race, and must not
    /// serve him any more.
    /// </summary>
    [Fact]
    public void Areas_notice_that_the_player_has_left_the_scene() => SharedGame.Play(static (game, server) =>
    {
        const int room = 2;
        var place = new Engine.SceneObject("counter");
        place.Transform.Position = PlayerManager.PlayerTransform!.Position;
        var around = place.Add<BoxCollider>();
        (around.Size, around.IsTrigger) = (new Vector3(3), true);
        var heard = new List<string>();
        var listener = new EventListener();
        listener.Listen(StoreEvents.ReachStorePlace, _ => heard.Add("served"));
        listener.Listen(StoreEvents.LeaveStorePlace, _ => heard.Add("no longer served"));
        listener.Listen(AreaEvents.EnterArea, _ => heard.Add("inside"));
        listener.Listen(AreaEvents.LeaveArea, _ => heard.Add("outside"));
        place.Add<ShopTrigger>();
        place.Add<ElevatorTrigger>();
        game.RestUntil(() => heard.Count == 2);
        server.Send(room);
        game.RestUntil(static () => SceneManager.MainSceneCfgId == room
            && PlayerManager.Controller.Alive()?.FsmComp?.CurrentState is MoveState);
        listener.StopListening();
        place.Destroy();
        Assert.Equal(["served", "inside", "no longer served", "outside"], heard);
    });
}
