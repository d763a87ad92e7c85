namespace City.Scene;

/// <summary>
/// Tags for the material of things, which decides on the sound of steps, tyres and bullets. Their codes are listed in TagMapData; things
/// without a tag are stone.
/// </summary>
static class SurfaceTags
{
    internal const string Grass = "\u0083", Sand = "\u0084", Metal = "\u0089", Wood = "\u008c";
}
