namespace Veyra.World.Vehicles;

/// The marks that tyres leave, for each kind of ground.
public static class CarSkidMarksManager
{
    static SkidMarks?[] skidmarks = [];

    /// Makes them anew, for the scene that is there now.
    public static async Task InitConfig()
    {
        var grounds = VehicleManager.CarEngineBehavior.frictions;
        skidmarks = new SkidMarks?[grounds.Length];
        for (var i = 0; i < grounds.Length; i++)
        {
            var key = grounds[i].skidmarkAssetsKey;
            var strip = key == "" ? null : await LoaderManager.InstantiateAsync(key);
            skidmarks[i] = strip?.Get<SkidMarks>();
            if (strip != null && skidmarks[i] == null)
                MLog.Error?.Log(LogModule.Vehicle
                    + " CarSkidMarksManager.InitConfig: Skidmarks prefab must have SideMarks component. : " + key);
        }
    }

    /// See SkidMarks.
    public static int AddSkidMark(Vector3 position, Vector3 normal, float intensity, float width, int lastIndex, int groundIndex) =>
        groundIndex < skidmarks.Length && skidmarks[groundIndex].Alive() is { } strip
            ? strip.AddSkidMark(position, normal, intensity, width, lastIndex) : -1;

    public static void CleanSkidmarks()
    {
        foreach (var strip in skidmarks)
            strip.Alive()?.Clean();
    }
}
