using System.Net;
using Veyra.Protocol;

namespace PicturesTests.Walking;

/// <summary>A car on the test ground, with as much of a server as getting in and out needs.</summary>
sealed class ParkedCar : IConnectionOwner
{
    static ulong lastEntity = 76;
    static long stamp = 1_000_000;

    readonly VehicleDataUpdate news = new() { EntityId = ++lastEntity };

    internal ParkedCar(int model, Vector3 place, float turn, ulong owner = 0)
    {
        if (!NetManager.IsConnected)
            Connect();
        news.BaseInfo = new VehicleBaseInfo { VehicleBaseId = model, LicenseId = "PEA117" };
        news.Transform = new TransformSnapShot { Position = new() { X = place.X, Y = place.Y, Z = place.Z }, Rotate = new() { Y = turn } };
        news.DestructibleInfo = new DestructibleObjectStatus { CanUse = true };
        news.OwnerInfo = owner == 0 ? null : new VehicleOwnerProto { OwnerRole = owner, VehicleUnique = 1 };
        Tell();
        news.OwnerInfo = null;
        news.BaseInfo = null;
        news.Transform = null;
        TestGround.WaitFor(Appear());
        TestGround.Settle();
    }

    /// <summary>True if the server refuses requests for a seat.</summary>
    internal static bool Refuses { get; set; }

    internal ulong Entity => news.EntityId;

    internal Vehicle Vehicle => VehicleManager.VehiclesList[news.EntityId];

    /// <summary>Returns whether the door looks open.</summary>
    bool IsOpen(int door) => door < Vehicle.seats.Length && Vehicle.seats[door].RelativeCarDoor?.Transform.LocalRotation.W < 0.98f;

    /// <summary>
    /// Sends the car's state. <paramref name="rider"/> is the account on the seat <paramref name="at"/>, or 0 for nobody. The doors are
    /// open or closed like those of the car <paramref name="like"/>, or stay as they are if that is null.
    /// </summary>
    internal void Tell(ulong rider = 0, bool isLocked = false, ParkedCar? like = null, int at = 0, bool isDead = false)
    {
        var status = new VehicleStatus { IsLock = isLocked };
        for (var seat = 0; seat < 4; seat++)
        {
            status.SeatList.Add(new VehicleSeatInfo { SeatIndex = seat, PassengerId = seat == at ? rider : 0 });
            var isOpen = VehicleManager.Contains(news.EntityId) && (like ?? this).IsOpen(seat);
            status.DoorList.Add(new VehicleDoorInfo { DoorIndex = seat,
                Status = isOpen ? VehicleDoorStatus.Open : VehicleDoorStatus.Close });
        }
        news.VehicleStatus = status;
        news.BaseStatus = new BaseStatus { IsDead = isDead };
        DataManager.UpdateFrameData(new FrameDataUpdate { NowServerStamp = stamp += 33, Vehicles = { news } }, false);
    }

    /// <summary>Another player drives the car past this place.</summary>
    internal void Drive(ulong driver, Vector3 place, Vector3 speed, bool isTowed = false)
    {
        var status = new VehicleStatus { Speed = speed.ToNetVec3() };
        if (!isTowed)
            status.SeatList.Add(new VehicleSeatInfo { PassengerId = driver, IsDriver = true });
        DataManager.UpdateFrameData(new FrameDataUpdate { NowServerStamp = stamp += 33, Vehicles = { new VehicleDataUpdate
            { EntityId = news.EntityId, Transform = new() { Position = place.ToNetVec3(), Rotate = new() }, VehicleStatus = status,
                NetProxyInfo = isTowed ? new() { HostEntity = driver } : null } } }, false);
    }

    internal void Remove() =>
        DataManager.UpdateFrameRemoveEntity(new FrameDataUpdate { RemoveEntity = { news.EntityId } });

    void Connect()
    {
        var listener = new Listener(new IPEndPoint(IPAddress.Loopback, 0), null,
            (stream, remote) => new Connection(stream, remote, this).Start());
        TestGround.WaitFor(NetManager.CreateInstance());
        TestGround.WaitFor(NetManager.Connect($"127.0.0.1:{listener.Port}"));
        TestGround.WaitFor(DataManager.CreateInstance());
        DataManager.EnterScene(new EnterSceneRes { EntityId = 1, SelfInfo = new PlayerDataUpdate { EntityId = 1 } });
        TestGround.WaitFor(VehicleManager.CreateInstance());
        // In the game, hints on the screen handle the keys for getting in. The test ground has no hints, so the keys are handled here.
        InputManager.InputEvent.Subscribe(InputEventId.Interact_F, static () => EventManager.SendEvent(DrivingEvents.PlayerGetOnCarInput));
        InputManager.InputEvent.Subscribe(InputEventId.Interact_G,
            static () => EventManager.SendEvent(DrivingEvents.PlayerGetOnCarRideInput));
    }

    async Task Appear()
    {
        while (!VehicleManager.Contains(news.EntityId))
            await Frame.Next();
    }

    void IConnectionOwner.Received(Connection connection, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        if (header.Kind != MessageKind.Request)
            return;
        var isRefused = Refuses && SceneCmd.OnVehicle.Is(header);
        byte[] answer = isRefused ? [2, 1]
            : SceneCmd.OnTrafficVehicle.Is(header) ? new OnTrafficVehicleRes { VehicleEntity = lastEntity }.Marshal() : [];
        connection.Send(isRefused ? MessageKind.Error : MessageKind.Reply, 0, 0, header.CallbackId, answer);
    }

    void IConnectionOwner.Closed(Connection connection, string reason) { }
}
