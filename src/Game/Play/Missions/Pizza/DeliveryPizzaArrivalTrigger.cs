using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>A door where a customer waits for a delivery. If the server refuses a delivery, the player can try again.</summary>
public sealed class DeliveryPizzaArrivalTrigger : RingTrigger
{
    /// <summary>Id of the delivery in the table CutScene.</summary>
    const int Film = 1;

    /// <summary>
    /// Distance in metres from the door at which a driver is told to get out. Vehicles can't come as near as players on foot.
    /// </summary>
    const float KerbReach = 6;

    static DeliveryPizzaArrivalTrigger? served;
    bool isWarned;

    public int PizzaPositionId { get; set; }

    /// <summary>
    /// Only one delivery can run at a time. The ring with the running delivery stays active, because it would start again otherwise.
    /// </summary>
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

    /// <summary>Tells the player to get out, until he does so or drives away.</summary>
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
            // After the cut scene, turn the player away from the door, towards the street.
            PlayerManager.Controller.Alive()?.Motor.SetRotation(Angles.ToRotation(new Vector3(0, turn + 180, 0)));
            await NetCmd.DeliverPizza(new DeliverPizzaReq { PositionId = PizzaPositionId });
        }
        finally
        {
            served = null;
        }
    }
}
