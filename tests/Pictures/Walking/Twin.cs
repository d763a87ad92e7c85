using Veyra.Base.Authored;
using Veyra.Protocol;

namespace PicturesTests.Walking;

/// <summary>Another player, by the server's messages, who copies the local player beside him.</summary>
sealed class Twin
{
    internal const ulong Entity = 2;
    const int FramesPerSecond = 60;

    /// <summary>Frames by which the other player is shown late.</summary>
    const int Late = 4;

    readonly Vector3 aside;
    readonly PlayerDataUpdate news = new() { EntityId = Entity };
    readonly List<Vector3> way = [];

    internal Twin(float metresAside = 1.3f)
    {
        aside = new Vector3(metresAside, 0, 0);
        TestGround.WaitFor(DataManager.CreateInstance());
        TestGround.WaitFor(PedManager.CreateInstance());
        news.BaseInfo = new HumanBaseInfo { Id = 2, RoleId = 2, Gender = 1, Name = "Twin" };
        news.Transform = Place();
        Tell();
        news.BaseInfo = null;
        news.Transform = null;
        TestGround.WaitFor(Appear());
        TestGround.Settle();
        DataManager.Interpolation.Init();
        PedManager.Query(Entity)!.AnimationComp.Stop(AnimLayers.Base);
    }

    /// <summary>Largest distance in metres so far between the twin and his right place.</summary>
    internal float Off { get; private set; }

    long Stamp => 1_000_000 + way.Count * 1000L / FramesPerSecond;

    /// <summary>Puts the twin at the wheel of a vehicle, or on another of its seats. Vehicle 0 means on foot.</summary>
    internal void Sit(ulong vehicle, uint seat = 0)
    {
        news.PersonStatus = new PersonStatusInfo { IsDriving = vehicle != 0, DriveVehicleId = vehicle, VehicleSeatIndex = seat };
        Tell();
        news.PersonStatus = null;
    }

    internal void Leave()
    {
        Sit(0);
        DataManager.UpdateFrameRemoveEntity(new FrameDataUpdate { RemoveEntity = { Entity } });
        TestGround.Hold("", 0.2);
    }

    /// <summary>
    /// Sends the local player's movement as the twin's. Call it in each frame: like the server, it sends one in every two.
    /// </summary>
    internal void Follow()
    {
        way.Add(TestGround.Player.Transform.Position);
        if (way.Count % 2 == 0)
        {
            var move = new MoveProto { Transform = Place(), State = TestGround.Player.FsmComp.StateId, MoveTimeStamp = Stamp };
            news.MoveInfo = new MoveControlProto { MoveList = { move } };
            news.Action = TestGround.Player.CollectAndUploadData()?.Action;
            Tell();
        }
        if (way.Count > Late)
            Off = MathF.Max(Off, Vector3.Distance(PedManager.Query(Entity)!.Transform.Position, way[^(Late + 1)] + aside));
    }

    /// <summary>Sends one moment of the other player's own game. Call it in each frame.</summary>
    internal void Tell((Vector3 Place, Vector3 Angles, int State) now)
    {
        way.Add(now.Place);
        var transform = new TransformSnapShot { Position = now.Place.ToNetVec3(), Rotate = now.Angles.ToNetVec3() };
        news.MoveInfo = new MoveControlProto
            { MoveList = { new MoveProto { Transform = transform, State = now.State, MoveTimeStamp = Stamp } } };
        Tell();
    }

    /// <summary>Gives both players an item in the hand, in use or not.</summary>
    internal static void Give(int item, int use)
    {
        var hand = new HandholdCellProto { ItemInfo = item == 0 ? null : new NormalItemProto { PropId = item }, Anim = use };
        var news = new PlayerDataUpdate
            { EquipProto = new EquipmentCompProto { ActiveHandheldCellIndex = item == 0 ? -1 : 0, HandholdList = { hand } } };
        TestGround.Player.Data!.UpdateData(news);
        PedManager.Query(Entity)!.Data!.UpdateData(news);
    }

    static async Task Appear()
    {
        while (!PedManager.Contains(Entity))
            await Frame.Next();
    }

    TransformSnapShot Place()
    {
        var place = TestGround.Player.Transform.Position + aside;
        var turn = TestGround.Player.Transform.WorldAngles;
        return new() { Position = new() { X = place.X, Y = place.Y, Z = place.Z }, Rotate = new() { X = turn.X, Y = turn.Y, Z = turn.Z } };
    }

    void Tell() => DataManager.UpdateFrameData(new FrameDataUpdate { NowServerStamp = Stamp, Players = { news } }, false);
}
