/*
 * Decides in each frame which club prompts are offered. Area events keep floors and curtain up to
 * date; OnUpdate combines them with the player's state and sets the two offers, whose actions open
 * the matching panel.
 */
namespace Veyra.Play.Activities;

/// <summary>Shows the prompts in a club: to watch the dancer on the stage, and to enter the room for private dances.</summary>
public sealed class ClubOffers : BaseManager<ClubOffers>
{
    const string WatchSign = "UI/Signs/camera.sign", CurtainSign = "UI/Signs/star.sign";

    /// <summary>The areas before stages in which the player is. The first one is offered.</summary>
    readonly List<DancingFloorTriggerArea> floors = [];

    BallroomVipTrigger? curtain;
    readonly LastingOffer watching = new(), entering = new();
    Action watch = null!, enter = null!;

    DancingFloorTriggerArea? Floor => floors.Count > 0 ? floors[0] : null;

    protected override Task OnInit()
    {
        watch = () => Use(Floor, static floor => ClubSupportPanel.Watch(floor).Forget());
        enter = () => Use(curtain, static curtain => ClubChooseDancerPanel.Open(curtain).Forget());
        Listen(AreaEvents.EnterArea, area =>
        {
            if (area is DancingFloorTriggerArea floor)
                floors.Add(floor);
            // Entering an area of another kind gives null here and must not forget the curtain.
            curtain = area as BallroomVipTrigger ?? curtain;
        });
        Listen(AreaEvents.LeaveArea, area =>
        {
            // For other areas the cast gives null, which is never in the list, so nothing is
            // removed.
            floors.Remove((area as DancingFloorTriggerArea)!);
            if (area == curtain)
                curtain = null;
        });
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        // Nothing is offered during a visit, in a world mission or outside MoveState.
        var isFree = PlayerManager.Controller.Alive() is { FsmComp.CurrentState: MoveState } && !ClubVisit.IsOn
            && !WorldMissionManager.IsInWorldMission;
        var isShowOn = Floor.Alive() != null && PlayerManager.Controller.Alive()?.GlobalDataComp.IsDancingGirlDancing == true;
        watching.Set(isFree && isShowOn, "观看舞蹈", WatchSign, watch);
        entering.Set(isFree && curtain.Alive() != null, "VIP包间", CurtainSign, enter);
    }

    static void Use<T>(T? area, Action<T> use) where T : PlayerArea
    {
        // The area may have been destroyed since the prompt appeared.
        if (area.Alive() is { } here)
            use(here);
    }
}
