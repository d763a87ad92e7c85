using Veyra.Protocol;

namespace Veyra.World.Vehicles;

/// <summary>Sends door commands and the positions of driverless vehicles to the server.</summary>
public sealed class VehicleRPC
{
    readonly OpenVehicleDoorReq opening = new();
    readonly CloseVehicleDoorReq closing = new();
    readonly UploadDataForCorrect corrections = new();

    public void OpenVehicleDoor(ulong selfEntity, ulong vehicleEntity, int doorIndex)
    {
        (opening.SelfEntity, opening.VehicleEntity, opening.DoorIndex) = (selfEntity, vehicleEntity, doorIndex);
        NetCmd.OpenVehicleDoor(opening).Forget();
    }

    public void CloseVehicleDoor(ulong selfEntity, ulong vehicleEntity, int doorIndex)
    {
        (closing.SelfEntity, closing.VehicleEntity, closing.DoorIndex) = (selfEntity, vehicleEntity, doorIndex);
        NetCmd.CloseVehicleDoor(closing).Forget();
    }

    /// <summary>Adds a vehicle's position to the message that is sent at the end of the physics step.</summary>
    internal void Correct(ulong vehicle, Vector3 position, Vector3 angles, Vector3 velocity, MotorcycleControl? bike = null)
    {
        var entry = corrections.CorrectVehicleList.ApplyOneData();
        entry.EntityId = vehicle;
        // The vectors are created first and filled in afterwards, because the setters copy what they are given.
        entry.Position ??= new();
        entry.Rotate ??= new();
        entry.Speed ??= new();
        VehicleNetTransformComp.Set(entry.Position, position);
        VehicleNetTransformComp.Set(entry.Rotate, angles);
        VehicleNetTransformComp.Set(entry.Speed, velocity);
        if (bike == null)
            return;
        VehicleNetTransformComp.Set(entry.Rotator ??= new(), bike.GetVehicleRotator().WorldAngles);
        VehicleNetTransformComp.Set(entry.LeanAngle ??= new(), bike.LeanAngle);
    }

    internal void VehicleOrNpcCorrect_Call()
    {
        if (corrections.CorrectVehicleList.Count == 0)
            return;
        if (NetManager.IsConnected)
            NetCmd.VehicleOrNpcCorrect(corrections);
        corrections.CorrectVehicleList.Clear();
    }
}
