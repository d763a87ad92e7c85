namespace Veyra.Play.Activities;

/// What a club offers: to watch who dances on its stage, and a show of one's own behind the curtain.
public sealed class ClubOffers : BaseManager<ClubOffers>
{
    const string WatchSign = "UI/Signs/camera.sign", CurtainSign = "UI/Signs/star.sign";

    DancingFloorTriggerArea? floor;
    BallroomVipTrigger? curtain;
    int watchTip = -1, curtainTip = -1;

    protected override Task OnInit()
    {
        Listen(AreaEvents.EnterArea, area =>
        {
            floor = area as DancingFloorTriggerArea ?? floor;
            curtain = area as BallroomVipTrigger ?? curtain;
        });
        Listen(AreaEvents.LeaveArea, area =>
        {
            if (area == floor)
                floor = null;
            if (area == curtain)
                curtain = null;
        });
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var isFree = PlayerManager.Controller.Alive() is { FsmComp.CurrentState: MoveState } && !ClubVisit.IsOn;
        watchTip = Offer(watchTip, isFree && floor.Alive() != null && PlayerManager.Controller!.GlobalDataComp.IsDancingGirlDancing, "观看舞蹈", WatchSign,
            () => Use(floor, static floor => ClubSupportPanel.Watch(floor).Forget()));
        curtainTip = Offer(curtainTip, isFree && curtain.Alive() != null, "VIP包间", CurtainSign,
            () => Use(curtain, static curtain => ClubChooseDancerPanel.Open(curtain).Forget()));
    }

    /// Until the hints are there, it is tried again.
    static int Offer(int tip, bool isOffered, string words, string sign, Action use)
    {
        if (isOffered == tip > 0)
            return tip;
        if (isOffered)
            return MuiUtil.AddInteractTip(Phrase.Of(words), sign, use);
        MuiUtil.ClearClientInteractTip(tip);
        return -1;
    }

    static void Use<T>(T? area, Action<T> use) where T : PlayerArea
    {
        if (area.Alive() is { } here)
            use(here);
    }
}
