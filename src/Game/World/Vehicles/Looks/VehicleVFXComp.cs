using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>Shows a vehicle's speed: airflow behind its corners, and speed lines at the edges of the screen for the local driver.</summary>
public sealed class VehicleVFXComp : VehicleComp
{
    /// <summary>Speed in kilometres per hour from which speed lines are shown.</summary>
    const float Slowest = 100;

    /// <summary>Speed in kilometres per hour from which the speed lines have their full strength.</summary>
    const float Fastest = 200;

    const float MostAir = 0.5f;

    /// <summary>Cosine of the largest angle between view and movement at which speed lines are shown.</summary>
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
        // Speed lines are too expensive at low quality.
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
