using System.Numerics;
using Veyra.Protocol;

/// <summary>Times standing vehicles around the player, and the frames in which another one appears.</summary>
static class VehicleFrames
{
    const int Count = 100;
    const ulong First = 100;

    internal static void Run()
    {
        OpenGround.Open();
        OpenGround.WaitFor(VehicleManager.CreateInstance());
        // The first vehicles are removed again, since their times include the compilation of the code.
        for (var i = 0; i < Count / 2; i++)
            Bring(i);
        for (var i = 0; i < Count / 2; i++)
            DataManager.UpdateFrameRemoveEntity(new FrameDataUpdate { RemoveEntity = { First + (ulong)i } });

        var before = OpenGround.Measure(300);
        var arrivals = new List<double>();
        for (var i = 0; i < Count; i++)
            arrivals.Add(Bring(i));
        arrivals.Sort();
        OpenGround.Measure(200);
        var after = OpenGround.Measure(600);
        Console.WriteLine($"{Count} standing vehicles (< 0.5 ms): {after.Time - before.Time:0.00} ms a frame, "
            + $"{after.Bytes - before.Bytes} bytes");
        Console.WriteLine($"One more appears (< 8 ms): best {arrivals[0]:0.0} ms, median {arrivals[Count / 2]:0.0} ms, slowest "
            + $"{arrivals[^1]:0.0} ms");
    }

    /// <summary>Adds a vehicle, and returns the time of the slowest frame until shortly after it has appeared.</summary>
    static double Bring(int number)
    {
        Send(First + (ulong)number, new Vector3(number % 10 * 9 - 40, 0.2f, number / 10 * 9 - 40));
        var slowest = 0.0;
        for (var frame = 0; frame < 10 || !VehicleManager.Contains(First + (ulong)number); frame++)
            slowest = Math.Max(slowest, OpenGround.Step());
        return slowest;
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
