using System.Numerics;
using System.Text.Json;
using Core.Logging;

namespace Core.Ways;

/// <summary>
/// A closed path round a block on which pedestrians walk. Every client calculates the same position of a pedestrian from the time at which
/// the walk began.
/// </summary>
public sealed class PedWpLane
{
    readonly Vector3[] points;
    readonly float[] sums;

    public PedWpLane(int id, IEnumerable<Vector3> points)
    {
        ID = id;
        this.points = [.. points];
        sums = new float[this.points.Length];
        for (var i = 1; i < sums.Length; i++)
            sums[i] = sums[i - 1] + Vector3.Distance(this.points[i], this.points[i - 1]);
        EndHeadLength = Vector3.Distance(this.points[^1], this.points[0]);
    }

    public int ID { get; }

    public IReadOnlyList<Vector3> Points => points;

    /// <summary>Distance in metres from the first point to each point.</summary>
    public IReadOnlyList<float> LaneCumulativeSum => sums;

    /// <summary>Distance in metres from the last point to the first.</summary>
    public float EndHeadLength { get; }

    public float LaneLength() => sums[^1] + EndHeadLength;

    /// <summary>Returns the seconds that a pedestrian needs for one round. The speed is in metres per second.</summary>
    public float RoundTime(float speed) => LaneLength() / speed;

    /// <summary>
    /// Reads the paths in a file and returns them by their numbers. The x axis of the file points in the opposite direction.
    /// </summary>
    public static Dictionary<int, PedWpLane> ReadAll(ReadOnlySpan<byte> json) =>
        (JsonSerializer.Deserialize<WpDataRaw>(json)?.Pedestrain.walk_lane ?? []).Where(static lane => lane.points.Length > 0)
        .ToDictionary(static lane => lane.primnum,
            static lane => new PedWpLane(lane.primnum, lane.points.Select(static point => new Vector3(-point.x, point.y, point.z))));

    public static byte[] WriteAll(IEnumerable<PedWpLane> lanes) => JsonSerializer.SerializeToUtf8Bytes(new WpDataRaw(new PedWpDataRaw(
        [.. lanes.Select(static lane => new PedWpLaneRaw(lane.ID,
            [.. lane.points.Select(static point => new PointRaw(-point.X, point.Y, point.Z))]))])));

    /// <summary>Returns the distance in metres from a place to the path.</summary>
    public float DistanceTo(Vector3 place)
    {
        var nearest = float.MaxValue;
        for (var i = 0; i < points.Length; i++)
        {
            var (from, way) = (points[i], points[NextPointId(i, true)] - points[i]);
            var share = Math.Clamp(Vector3.Dot(place - from, way) / MathF.Max(way.LengthSquared(), 1e-5f), 0, 1);
            nearest = Math.Min(nearest, Vector3.Distance(place, from + way * share));
        }
        return nearest;
    }

    public Vector3 GetPoint(int pointId)
    {
        if ((uint)pointId < (uint)points.Length)
            return points[pointId];
        MLog.Error?.Log(LogModule.Gameplay + "PedWpLane.GetPoint index" + pointId + " out of bound " + points.Length);
        return default;
    }

    public int NextPointId(int currentPointId, bool clockwise) =>
        (currentPointId + (clockwise ? 1 : points.Length - 1)) % points.Length;

    public float NextPointLength(int currentPointId, bool clockwise)
    {
        var first = clockwise ? currentPointId : NextPointId(currentPointId, false);
        return first == points.Length - 1 ? EndHeadLength : sums[first + 1] - sums[first];
    }

    public static Vector3 LerpMove(Vector3 startPos, Vector3 endPos, float moveLength)
    {
        var length = Vector3.Distance(startPos, endPos);
        return length < 1e-5f ? startPos : Vector3.Lerp(startPos, endPos, Math.Clamp(moveLength / length, 0, 1));
    }

    /// <summary>
    /// Returns the position of a pedestrian after this many seconds, and the indices of the points before and after it. Both indices are -1
    /// if the start point doesn't exist.
    /// </summary>
    public (int From, int To, Vector3 Position) MoveAlongLane(int startPointId, bool clockwise, float moveTime, float speed)
    {
        if ((uint)startPointId >= (uint)points.Length)
            return (-1, -1, default);
        var at = startPointId;
        // Limits the number of steps, because the loop would never end on a path of length 0.
        for (var left = points.Length; moveTime > 0 && left >= 0; left--)
        {
            var time = NextPointLength(at, clockwise) / speed;
            if (moveTime < time)
                break;
            at = NextPointId(at, clockwise);
            moveTime -= time;
        }
        var next = NextPointId(at, clockwise);
        return (at, next, LerpMove(points[at], points[next], moveTime * speed));
    }

    /// <summary>
    /// Returns the current position of a pedestrian who first walks from <paramref name="startPos"/> to the entry point, and then round the
    /// path without end. Times are in milliseconds.
    /// </summary>
    public (int Lane, int From, int To, Vector3 Position) GetCurrentPosition(Vector3 startPos, int enterPointId, bool clockWise,
        float speed, long startTimeStamp, double currentTimeStamp)
    {
        if ((uint)enterPointId >= (uint)points.Length || !(speed > 0))
            return (ID, -1, -1, default);
        var elapsed = (currentTimeStamp - startTimeStamp) / 1000;
        var approach = Vector3.Distance(points[enterPointId], startPos) / speed;
        if (approach > elapsed)
            return (ID, -1, enterPointId, LerpMove(startPos, points[enterPointId], (float)Math.Max(elapsed, 0) * speed));
        var (from, to, position) = MoveAlongLane(enterPointId, clockWise, (float)((elapsed - approach) % RoundTime(speed)), speed);
        return (ID, from, to, position);
    }

    // The names of these records' members are those in the file.
    sealed record WpDataRaw(PedWpDataRaw Pedestrain);

    sealed record PedWpDataRaw(PedWpLaneRaw[] walk_lane);

    sealed record PedWpLaneRaw(int primnum, PointRaw[] points);

    sealed record PointRaw(float x, float y, float z);
}
