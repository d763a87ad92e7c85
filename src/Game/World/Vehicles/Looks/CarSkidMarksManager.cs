namespace Veyra.World.Vehicles;

/// <summary>Draws the skid marks of all tyres, separately for each type of ground.</summary>
public static class CarSkidMarksManager
{
    static SkidMarks?[] skidmarks = [];

    /// <summary>Creates the objects that draw the marks. Call it again in a new scene.</summary>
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

    /// <summary>Adds a section to a skid mark. See <see cref="SkidMarks.AddSkidMark"/>.</summary>
    public static int AddSkidMark(Vector3 position, Vector3 normal, float intensity, float width, int lastIndex, int groundIndex) =>
        groundIndex < skidmarks.Length && skidmarks[groundIndex].Alive() is { } strip
            ? strip.AddSkidMark(position, normal, intensity, width, lastIndex) : -1;

    public static void CleanSkidmarks()
    {
        foreach (var strip in skidmarks)
            strip.Alive()?.Clean();
    }
}
