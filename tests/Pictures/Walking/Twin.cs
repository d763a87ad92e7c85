using Veyra.Base.Authored;
using Veyra.Protocol;

namespace PicturesTests.Walking;

/// Another player, as the server tells of him. Beside the local one he does what that one does.
sealed class Twin
{
    internal const ulong Entity = 2;
    const int FramesPerSecond = 60;

    /// He is shown so many frames late.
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

    /// How far he has been at most from where he should be.
    internal float Off { get; private set; }

    long Stamp => 1_000_000 + way.Count * 1000L / FramesPerSecond;

    /// Whether the server has him at the wheel of this vehicle, or on another seat.
    internal void Sit(ulong vehicle, uint seat = 0)
    {
        news.PersonStatus = new PersonStatusInfo { IsDriving = vehicle != 0, DriveVehicleId = vehicle, VehicleSeatIndex = seat };
        Tell();
        news.PersonStatus = null;
    }

    /// In each frame; the server sends half as many.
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

    /// In each frame: what he does there, by his own game.
    internal void Tell((Vector3 Place, Vector3 Angles, int State) now)
    {
        way.Add(now.Place);
        var transform = new TransformSnapShot { Position = now.Place.ToNetVec3(), Rotate = now.Angles.ToNetVec3() };
        news.MoveInfo = new MoveControlProto { MoveList = { new MoveProto { Transform = transform, State = now.State, MoveTimeStamp = Stamp } } };
        Tell();
    }

    /// Both have it in their hands, and use it or not.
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
