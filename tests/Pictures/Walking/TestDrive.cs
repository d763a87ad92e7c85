using Veyra.Protocol;

namespace PicturesTests.Walking;

/// <summary>A vehicle with the player at its wheel, by the messages of a server.</summary>
static class TestDrive
{
    const ulong Id = 50;

    internal static Vehicle Vehicle => VehicleManager.VehiclesList[Id];

    internal static CarControl Car => (CarControl)Vehicle.VehicleEngineComp.CurrentVehicleControl!;

    /// <summary>Makes the vehicle and puts the player at its wheel. Call TestGround.Enter first.</summary>
    internal static void Begin(int model, Vector3 place, float yaw = 0)
    {
        TestGround.WaitFor(VehicleManager.CreateInstance());
        var frame = new FrameDataUpdate();
        var vehicle = frame.Vehicles.ApplyOneData();
        vehicle.EntityId = Id;
        vehicle.Transform = new() { Position = new() { X = place.X, Y = place.Y + 0.2f, Z = place.Z }, Rotate = new() { Y = yaw } };
        vehicle.BaseInfo = new() { VehicleBaseId = model };
        vehicle.DestructibleInfo = new() { CanUse = true };
        vehicle.VehicleStatus = new();
        DataManager.UpdateFrameData(frame, false);
        Sit();
    }

    /// <summary>Puts the player at the wheel as soon as the vehicle has loaded.</summary>
    internal static void Sit()
    {
        for (var i = 0; i < 600 && !VehicleManager.Contains(Id); i++)
            TestGround.Hold("", 1 / 60d);
        Vehicle.seats[0].OccupySeat(TestGround.Player);
        (Vehicle.VehicleEngineComp.CurrentVehicleControl as CarControl)?.EnterVehicleTest();
        InputManager.EnterMode<Veyra.Base.Input.VehicleMode>();
    }

    /// <summary>Sends a change of the vehicle, as the server does.</summary>
    internal static void Tell(Action<VehicleDataUpdate> change)
    {
        var frame = new FrameDataUpdate();
        var vehicle = frame.Vehicles.ApplyOneData();
        vehicle.EntityId = Id;
        change(vehicle);
        DataManager.UpdateFrameData(frame, false);
    }
}
