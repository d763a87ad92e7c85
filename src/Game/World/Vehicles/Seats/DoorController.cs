namespace Veyra.World.Vehicles;

/// <summary>Controls all doors of a vehicle. A door has the same index as its seat.</summary>
public sealed class DoorController(CarDoor[] carDoors)
{
    public CarDoor[] carDoors { get; } = carDoors;

    public void OpenDoor(int index, ulong whoOpenDoor, bool shouldSendReq) =>
        carDoors[index].OpenDoor(whoOpenDoor, shouldSendReq && whoOpenDoor == DataManager.PlayerEntityId);

    public void CloseDoor(int index, ulong whoCloseDoor, bool shouldSendReq) => carDoors[index].CloseDoor(whoCloseDoor, shouldSendReq);

    /// <summary>Lets players pass through the door.</summary>
    public void SetDoorCannotCollidePlayer(int index) => carDoors[index].SetDoorCannotCollidePlayer(false);

    public void SetDoorCanCollidePlayer(int index) => carDoors[index].SetDoorCannotCollidePlayer(true);

    public void BreakAllDoors()
    {
        foreach (var door in carDoors)
            if (door.Alive() is { } alive)
            {
                alive.UnLockDoor();
                alive.BreakDoor();
            }
    }
}
