namespace Veyra.World.Vehicles;

/// <summary>Loads the driving styles of NPCs.</summary>
static class DriverStyles
{
    static readonly Dictionary<VehicleDriverStyle, VehicleDriverStyleData> all = [];
    static readonly VehicleDriverStyleData usual = new();

    internal static VehicleDriverStyleData Of(VehicleDriverStyle style) => all.GetValueOrDefault(style, usual);

    internal static async Task Load()
    {
        foreach (var (style, name) in new[]
        {
            (VehicleDriverStyle.NormalCloseToTarget, "Normal"), (VehicleDriverStyle.CollideToTarget, "Collide"),
            (VehicleDriverStyle.OvertakeToTarget, "OverTake"), (VehicleDriverStyle.StopTarget, "StopTarget"),
        })
            if (await LoaderManager.LoadAssetAsync<VehicleDriverStyleData>($"Config/Vehicle/VehicleDriverStyle_{name}.asset") is { } data)
                all[style] = data;
        if (all.TryGetValue(VehicleDriverStyle.StopTarget, out var stops))
            all[VehicleDriverStyle.StopTargetForward] = stops;
    }
}
