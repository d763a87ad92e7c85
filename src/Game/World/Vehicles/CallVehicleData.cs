/*
 * Reports to the player's GlobalDataComp, under its own number, whether a vehicle can be called.
 * Each enter or stay event from a listed layer resets the timer and forbids calling; Update
 * permits it once the timer passes Pause. No exit event is needed, because the stay events simply
 * cease.
 */
using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>An area where the player can't call a vehicle while a body of the given layers is inside, and for one second after.</summary>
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
        // Without a player the flag stays false, so the report is tried again in the next frame.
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
