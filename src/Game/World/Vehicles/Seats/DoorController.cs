namespace Veyra.World.Vehicles;

/// All doors of a vehicle; each has the number of its seat.
public sealed class DoorController(CarDoor[] carDoors)
{
    public CarDoor[] carDoors { get; } = carDoors;

    public void OpenDoor(int index, ulong whoOpenDoor, bool shouldSendReq) =>
        carDoors[index].OpenDoor(whoOpenDoor, shouldSendReq && whoOpenDoor == DataManager.PlayerEntityId);

    public void CloseDoor(int index, ulong whoCloseDoor, bool shouldSendReq) => carDoors[index].CloseDoor(whoCloseDoor, shouldSendReq);

    /// It lets players through.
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
