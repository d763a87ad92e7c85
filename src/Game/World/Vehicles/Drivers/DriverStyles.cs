/*
 * Loads four style assets in parallel into a table that Of reads by style; the two stop styles
 * share one asset. Of also works before Load has finished, because a style without an entry gets
 * default data.
 */
namespace Veyra.World.Vehicles;

/// <summary>Loads the driving styles of NPCs.</summary>
static class DriverStyles
{
    static readonly Dictionary<VehicleDriverStyle, VehicleDriverStyleData> all = [];
    static readonly VehicleDriverStyleData usual = new();

    internal static VehicleDriverStyleData Of(VehicleDriverStyle style) => all.GetValueOrDefault(style, usual);

    internal static Task Load() => Task.WhenAll(
        Load("Normal", VehicleDriverStyle.NormalCloseToTarget), Load("Collide", VehicleDriverStyle.CollideToTarget),
        Load("OverTake", VehicleDriverStyle.OvertakeToTarget),
        Load("StopTarget", VehicleDriverStyle.StopTarget, VehicleDriverStyle.StopTargetForward));

    static async Task Load(string name, params VehicleDriverStyle[] styles)
    {
        // A null result adds no entry, so Of keeps returning the default data for these styles.
        if (await LoaderManager.LoadAssetAsync<VehicleDriverStyleData>($"Config/Vehicle/VehicleDriverStyle_{name}.asset") is { } data)
            foreach (var style in styles)
                all[style] = data;
    }
}
