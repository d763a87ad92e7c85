namespace Veyra.World.Vehicles;

/// <summary>Draws the skid marks of all tyres, separately for each type of ground.</summary>
public static class CarSkidMarksManager
{
    static SkidMarks?[] skidmarks = [];

    /// <summary>Creates the objects that draw the marks. Call it again in a new scene.</summary>
    public static async Task InitConfig() => skidmarks = await Task.WhenAll(
        Array.ConvertAll(VehicleManager.CarEngineBehavior.frictions, static ground => Create(ground.skidmarkAssetsKey)));

    static async Task<SkidMarks?> Create(string key)
    {
        if (key == "" || await LoaderManager.InstantiateAsync(key) is not { } strip)
            return null;
        var marks = strip.Get<SkidMarks>();
        if (marks == null)
            MLog.Error?.Log(LogModule.Vehicle
                + " CarSkidMarksManager.InitConfig: Skidmarks prefab must have SideMarks component. : " + key);
        return marks;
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
