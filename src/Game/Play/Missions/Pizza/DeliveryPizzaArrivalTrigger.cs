using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// A door at which somebody waits. One delivery at a time; one that is refused can be tried again.
public sealed class DeliveryPizzaArrivalTrigger : RingTrigger
{
    /// A row of the table CutScene.
    const int Film = 1;

    static DeliveryPizzaArrivalTrigger? served;

    public int PizzaPositionId { get; set; }

    /// Whoever is served stays inside, or he would be served twice.
    protected override bool CanEnter => (served == null || served == this) && DataManager.Player?.PersonStatus is not { IsDriving: true };

    protected override void Enter() => Deliver().Forget();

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
