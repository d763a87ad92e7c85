namespace Engine.Drawing;

/// Gives the picture a map from above for as long as it is there.
public sealed class Skyline : Behaviour
{
    MapFromAbove? map;

    public SkylineData? Data { get; set; }

    protected override void OnEnable() => Graphics.FromAbove = map ??= Data?.MakeMap();

    protected override void OnDisable()
    {
        if (Graphics.FromAbove == map)
            Graphics.FromAbove = null;
    }
}
