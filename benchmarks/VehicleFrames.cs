using System.Diagnostics;
using System.Numerics;
using Engine.Animation;
using Engine.Assets;
using Engine.Physics;
using Veyra.Config;
using Veyra.Protocol;

/// Times what standing vehicles cost around the player, and how long a frame takes in which another one appears.
static class VehicleFrames
{
    const int Count = 100;
    const ulong First = 100;

    static readonly ManualClock clock = new();
    static readonly GameLoop loop = new(clock);

    internal static void Run()
    {
        PhysicsWorld.RunIn(loop);
        Animations.RunIn(loop);
        _ = GameProgram.Parts;
        AssetStore.Open("Content", new ContentFolder(ContentFolder.Built)).LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        var start = Start();
        while (!start.IsCompleted)
            Step();
        start.GetAwaiter().GetResult();
        var ground = new Engine.SceneObject("ground") { Layer = Layers.Find("Grounds") };
        ground.Transform.Position = new Vector3(0, -0.5f, 0);
        ground.Add<BoxCollider>().Size = new Vector3(500, 1, 500);

        // The game is compiled ahead; here the first ones see to that.
        for (var i = 0; i < Count / 2; i++)
            Bring(i);
        for (var i = 0; i < Count / 2; i++)
            DataManager.UpdateFrameRemoveEntity(new FrameDataUpdate { RemoveEntity = { First + (ulong)i } });

        var before = Measure(300);
        var arrivals = new List<double>();
        for (var i = 0; i < Count; i++)
            arrivals.Add(Bring(i));
        arrivals.Sort();
        Measure(200);
        var after = Measure(600);
        Console.WriteLine($"{Count} standing vehicles (< 0.5 ms): {after.Time - before.Time:0.00} ms a frame, {after.Bytes - before.Bytes} bytes");
        Console.WriteLine($"One more appears (< 8 ms): best {arrivals[0]:0.0} ms, median {arrivals[Count / 2]:0.0} ms, slowest {arrivals[^1]:0.0} ms");
    }

    /// Gives the slowest frame until it stands there and some more.
    static double Bring(int number)
    {
        Send(First + (ulong)number, new Vector3(number % 10 * 9 - 40, 0.2f, number / 10 * 9 - 40));
        var slowest = 0.0;
        for (var frame = 0; frame < 10 || !VehicleManager.Contains(First + (ulong)number); frame++)
            slowest = Math.Max(slowest, Step());
        return slowest;
    }

    static (double Time, long Bytes) Measure(int frames)
    {
        var times = new double[frames];
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < frames; i++)
            times[i] = Step();
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        Array.Sort(times);
        // The best tenth: other programs take part of the others.
        return (times[..(frames / 10)].Average(), bytes / frames);
    }

    static double Step()
    {
        clock.Advance(0.04);
        var start = Stopwatch.GetTimestamp();
        loop.Step();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static void Send(ulong id, Vector3 place)
    {
        var frame = new FrameDataUpdate();
        var vehicle = frame.Vehicles.ApplyOneData();
        vehicle.EntityId = id;
        vehicle.Transform = new() { Position = new() { X = place.X, Y = place.Y, Z = place.Z }, Rotate = new() };
        vehicle.BaseInfo = new() { VehicleBaseId = (int)(id % 2) + 1 };
        vehicle.DestructibleInfo = new() { CanUse = true };
        vehicle.VehicleStatus = new();
        DataManager.UpdateFrameData(frame, false);
    }

    static async Task Start()
    {
        Veyra.Base.Framework.Define.projectType = Veyra.Base.Framework.EProjectType.Bundle;
        await LoaderManager.CreateInstance();
        ConfigCenter.Init();
        BodyParts.InitPartCfg();
        await AudioManager.CreateInstance();
        await InputManager.CreateInstance();
        await TavroManager.CreateInstance();
        await NetEntityManager.CreateInstance();
        await Task.WhenAll(AnimationManager.CreateInstance(), StateConfigManager.CreateInstance(), PlayerManager.CreateInstance(),
            CameraManager.CreateInstance(), CameraControlBridge.LoadConfig());
        await VehicleManager.CreateInstance();
        var data = Core.IData.Create<PlayerData>();
        data.InitData(new PlayerDataUpdate { EntityId = 1, BaseInfo = new HumanBaseInfo { Gender = 1 }, Transform = new() { Position = new(), Rotate = new() } });
        await PlayerManager.SpawnLocalPlayer(data);
    }
}
