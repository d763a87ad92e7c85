using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// A door at which somebody waits. One delivery at a time; one that is refused can be tried again.
public sealed class DeliveryPizzaArrivalTrigger : RingTrigger
{
    /// A row of the table CutScene.
    const int Film = 1;

    /// <summary>Metres from the door at which a driver is told to get out: no vehicle comes as near as somebody on foot.</summary>
    const float KerbReach = 6;

    static DeliveryPizzaArrivalTrigger? served;
    bool isWarned;

    public int PizzaPositionId { get; set; }

    /// Whoever is served stays inside, or he would be served twice.
    protected override bool CanEnter => (served == null || served == this) && !IsDriving;

    static bool IsDriving => DataManager.Player?.PersonStatus is { IsDriving: true };

    protected override void Enter() => Deliver().Forget();

    protected override void Update()
    {
        base.Update();
        Warn(IsDriving && PlayerManager.PlayerTransform is { } player
            && Vector3.DistanceSquared(player.Position, Transform.Position) < KerbReach * KerbReach);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Warn(false);
    }

    /// <summary>The notice stays until he gets out or drives on.</summary>
    void Warn(bool isAtKerb)
    {
        if (isAtKerb == isWarned)
            return;
        isWarned = isAtKerb;
        if (isAtKerb)
            MuiUtil.ShowNotification("#请先下车", false);
        else
            MuiUtil.HideNotification();
    }

    async Task Deliver()
    {
        served = this;
        try
        {
            var turn = Transform.WorldAngles.Y;
            await CutSceneManager.Play(Film, Transform);
            // He turns to the street.
            PlayerManager.Controller.Alive()?.Motor.SetRotation(Angles.ToRotation(new Vector3(0, turn + 180, 0)));
            await NetCmd.DeliverPizza(new DeliverPizzaReq { PositionId = PizzaPositionId });
        }
        finally
        {
            served = null;
        }
    }
}
