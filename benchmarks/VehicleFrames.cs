using System.Numerics;
using Veyra.Protocol;

/// Times what standing vehicles cost around the player, and how long a frame takes in which another one appears.
static class VehicleFrames
{
    const int Count = 100;

    internal static void Run()
    {
        OpenGround.Open();
        OpenGround.WaitFor(VehicleManager.CreateInstance());
        var before = OpenGround.Measure(300);
        var arrivals = new List<double>();
        for (var i = 0; i < Count; i++)
        {
            Send(100 + (ulong)i, new Vector3(i % 10 * 9 - 40, 0.2f, i / 10 * 9 - 40));
            var slowest = 0.0;
            for (var frame = 0; frame < 10 || VehicleManager.VehiclesList.Count <= i; frame++)
                slowest = Math.Max(slowest, OpenGround.Step());
            arrivals.Add(slowest);
        }
        arrivals.Sort();
        OpenGround.Measure(200);
        var after = OpenGround.Measure(600);
        Console.WriteLine($"{Count} standing vehicles (< 0.5 ms): {after.Time - before.Time:0.00} ms a frame, {after.Bytes - before.Bytes} bytes");
        Console.WriteLine($"One more appears (< 8 ms): best {arrivals[0]:0.0} ms, median {arrivals[Count / 2]:0.0} ms, slowest {arrivals[^1]:0.0} ms");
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
}
