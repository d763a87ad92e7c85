using Engine.Physics;

namespace Veyra.World.Vehicles;

/// A trigger to which no vehicle is brought: the player can't call one while somebody of its layers is in it, and for a second after.
public sealed class CallVehicleData : Behaviour, ITriggerReceiver
{
    const float Pause = 1;

    static int lastNumber;

    public string[] layerMask = ["Player"];

    readonly int number = ++lastNumber;
    float time;

    public bool IsCanCallVehicle { get; private set; }

    static GlobalDataComp? Player => PlayerManager.Controller.Alive()?.GetComp<GlobalDataComp>();

    void ITriggerReceiver.OnTriggerEnter(Collider other) => Forbid(other);

    void ITriggerReceiver.OnTriggerStay(Collider other) => Forbid(other);

    protected override void Update()
    {
        time += Time.Delta;
        if (time <= Pause || IsCanCallVehicle || Player is not { } player)
            return;
        IsCanCallVehicle = true;
        player.SetCallVehicleTrigger(number, true);
    }

    protected override void OnDestroy() => Player?.RemoveCallVehicleTrigger(number);

    void Forbid(Collider other)
    {
        if ((Layers.Mask(layerMask) & 1 << other.Object.Layer) == 0)
            return;
        time = 0;
        IsCanCallVehicle = false;
        Player?.SetCallVehicleTrigger(number, false);
    }
}
