using Core.Ways;
using Engine.Assets;

namespace Veyra.World.Npcs;

/// <summary>Loads the closed patrol paths of NPCs, and calculates positions on them.</summary>
public sealed class PedestrianWaypointManager : BaseManager<PedestrianWaypointManager>
{
    const string File = "Config/Traffic/VehicleNetTest/walk_traffic.json";

    public static Dictionary<int, PedWpLane> PedWpLane { get; private set; } = [];

    /// <summary>
    /// Returns the position on a path, and the indices of the waypoints around it. Times are in milliseconds. If there is no such path, the
    /// indices are -1.
    /// </summary>
    public static (int Lane, int From, int To, Vector3 Position) GetCurrentPosition(int wpLaneId, Vector3 startPos,
        int enterPointId, bool clockWise,
        float speed, long startTimeStamp, double currentTimeStamp) => PedWpLane.TryGetValue(wpLaneId, out var lane)
        ? lane.GetCurrentPosition(startPos, enterPointId, clockWise, speed, startTimeStamp, currentTimeStamp) : (wpLaneId, -1, -1, default);

    protected override async Task OnInit()
    {
        if (await LoaderManager.LoadAssetAsync<TextAsset>(File) is { } file)
            PedWpLane = Core.Ways.PedWpLane.ReadAll(file.Bytes);
    }
}
