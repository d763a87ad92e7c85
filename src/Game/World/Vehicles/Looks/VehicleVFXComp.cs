using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// How fast it is: air that streams off its corners, and streaks at the edges of the picture while the local player drives and
/// looks ahead.
public sealed class VehicleVFXComp : VehicleComp
{
    /// Kilometres an hour between which the streaks grow.
    const float Slowest = 100, Fastest = 200;

    const float MostAir = 0.5f;

    /// Cosine of 30 degrees: farther to the side nothing flies past.
    const float Ahead = 0.866f;

    static readonly DrawPass lines = new(FramePoint.AfterScene, new Material("SpeedLines") { Blend = Blend.Alpha }) { IsEnabled = false };

    bool isOn;

    public void OnUpdate()
    {
        var setup = OwnerVehicle.VehiclePrefabConfig;
        var share = (OwnerVehicle.speed - setup.CarAirFlowTrailLowerLimitInKmH)
            / (setup.CarAirFlowTrailUpperLimitInKmH - setup.CarAirFlowTrailLowerLimitInKmH);
        foreach (var trail in setup.CarAirFlowTrail)
            trail.Stream(Math.Clamp(share, 0, 1) * MostAir);
        if (OwnerVehicle.Driver is not { EntityType: EntityType.Player } || OwnerVehicle.VehicleNetTransformComp.IsProxy()
            || Camera.Main is not { } camera)
            return;
        var velocity = OwnerVehicle.rb.Velocity;
        // Without a graphics card each pixel is needed elsewhere.
        if (OwnerVehicle.speed > Slowest && Graphics.Quality != Quality.Low
            && Vector3.Dot(camera.Transform.Forward, Vector3.Normalize(velocity)) > Ahead)
            TurnOnSpeedLine();
        else
            TurnOffSpeedLine();
    }

    public void TurnOnSpeedLine()
    {
        if (!isOn && !Graphics.Passes.Contains(lines))
            Graphics.Passes.Add(lines);
        isOn = lines.IsEnabled = true;
        var share = Math.Clamp((OwnerVehicle.speed - Slowest) / (Fastest - Slowest), 0, 1);
        lines.Material.Values.Set("Speed", 1 + 0.4f * share);
        lines.Material.Values.Set("Mask1", 0.14f + 0.06f * share);
    }

    public void TurnOffSpeedLine()
    {
        if (isOn)
            isOn = lines.IsEnabled = false;
    }

    protected override void OnClear()
    {
        TurnOffSpeedLine();
        base.OnClear();
    }
}
